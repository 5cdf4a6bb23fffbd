/** For how long the page has been busy so far, in milliseconds. */
export async function busyTime(devTools) {
  await devTools.send('Performance.enable');
  const { metrics } = await devTools.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'TaskDuration').value * 1000;
}
