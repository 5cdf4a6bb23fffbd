import { runService, type Service } from '../journeys/support/service';

declare global {
  /** How many requests of the app are under way. */
  var underway: number;
  var refused: string[];
  var service: Service;
}

export default async function startService(): Promise<void> {
  globalThis.service = await runService();
  process.env.SERVICE_URL = globalThis.service.url;
}
