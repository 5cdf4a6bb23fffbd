export { RunGoalSetup as default } from '@/running/planSetup/screens/RunGoalSetup';
