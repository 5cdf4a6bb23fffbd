const once = (video: HTMLVideoElement, event: string) =>
  new Promise((resolve) => video.addEventListener(event, resolve, { once: true }));

export async function seek(video: HTMLVideoElement, seconds: number): Promise<void> {
  const arrived = once(video, 'seeked');
  video.currentTime = seconds;
  await arrived;
}

/** In seconds. A recording of the browser doesn't say how long it is until its end has been looked for. */
export async function durationOf(video: HTMLVideoElement): Promise<number> {
  if (!Number.isFinite(video.duration)) {
    await seek(video, Number.MAX_SAFE_INTEGER);
    await seek(video, 0);
  }
  return video.duration;
}
