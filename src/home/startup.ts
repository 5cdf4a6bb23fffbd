// Its action is known before the queue sends the first one.
import './preferences/savePanels';
