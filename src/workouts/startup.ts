import './logging/completeAction';
