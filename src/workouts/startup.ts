import './completeAction';
