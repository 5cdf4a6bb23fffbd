// Its actions are known before the queue sends the first one.
import './store';
