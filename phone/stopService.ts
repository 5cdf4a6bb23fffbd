export default async function stopService(): Promise<void> {
  await globalThis.service.close();
}
