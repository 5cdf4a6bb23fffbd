/** Plays what is loaded, with the sound that `defaultMuted` asks for. */
export async function startPlaying(video: HTMLVideoElement): Promise<void> {
  try {
    await video.play();
  } catch (error) {
    // Anything else means that it was stopped or replaced before it began.
    if (!(error instanceof DOMException) || error.name !== 'NotAllowedError') return;
    // A page that nobody has touched yet may make no sound. It comes with the first touch, after whatever else that
    // does: it may switch the sound off.
    video.muted = true;
    video.play().catch(() => {});
    const giveSound = () => setTimeout(() => (video.muted = video.defaultMuted));
    document.addEventListener('click', giveSound, { once: true });
  }
}
