import './unsaved/saveLater';
