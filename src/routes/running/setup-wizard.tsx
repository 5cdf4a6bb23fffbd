export { SetupWizard as default } from '@/running/planSetup/screens/SetupWizard';
