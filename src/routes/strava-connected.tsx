export { StravaConnected as default } from '@/running/strava/screens/StravaConnected';
