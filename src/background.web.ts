import { startTasks } from '@/shell/registry';

// A browser starts the app only to show it: what plays in the background can wait for the first screen.
startTasks.add(() => {
  import('@/messaging/push/backgroundHandlers').then(
    ({ registerBackgroundPushHandlers }) => registerBackgroundPushHandlers(),
    (error: unknown) => console.warn('Messages to a hidden page are not shown', error),
  );
});
