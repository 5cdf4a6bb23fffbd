import './store';
