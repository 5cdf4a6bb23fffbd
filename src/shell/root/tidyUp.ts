import { tidyTasks } from '../registry';

/** Runs every tidy task, after those that only this moment asks for. None of them may disturb the app. */
export function tidyUp(...first: (() => Promise<unknown>)[]): void {
  for (const task of [...first, ...tidyTasks.all()]) {
    task().catch((error: unknown) => console.warn('Tidying up failed', error));
  }
}
