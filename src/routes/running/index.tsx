export { RunningDashboard as default } from '@/running/dashboard/RunningDashboard';
