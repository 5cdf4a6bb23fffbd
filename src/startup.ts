import './messaging/startup';
import './social/community/startup';
