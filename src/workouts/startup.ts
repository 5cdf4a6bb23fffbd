import './logging/completeAction';
import './logging/store';
