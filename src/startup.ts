import './coaching/startup';
import './exercises/startup';
import './messaging/startup';
import './shell/startup';
import './social/comments/startup';
import './social/community/startup';
import './social/feed/startup';
import './workouts/startup';
