type StreamPlayer = typeof import('hls.js').default;

const TIME_BETWEEN_TRIES_MS = 5000;

let library: Promise<StreamPlayer> | undefined;

/** The library that plays streams is large: it comes with the first stream, or a little before. */
export function loadStreamPlayer(): Promise<StreamPlayer> {
  library ??= import('hls.js/light').then(({ default: player }) => player);
  library.catch(() => (library = undefined));
  return library;
}

export function loadStream(video: HTMLVideoElement, uri: string, onFail: (message: string) => void): () => void {
  let end = () => {};
  let isLeft = false;
  loadStreamPlayer().then(
    (Player) => {
      if (!isLeft) end = play(Player, video, uri, onFail);
    },
    (error: unknown) => {
      if (!isLeft) onFail(String(error));
    },
  );
  return () => {
    isLeft = true;
    end();
  };
}

function play(Player: StreamPlayer, video: HTMLVideoElement, uri: string, onFail: (message: string) => void) {
  // The first frame counts: the first segment is asked for together with the rest of what a start needs.
  const player = new Player({ capLevelToPlayerSize: true, startFragPrefetch: true, testBandwidth: false });
  let isCutOff = false;
  let nextTry: ReturnType<typeof setTimeout> | undefined;

  /** Without reception a film that repeats itself does so with the part that is there. */
  const repeatWhatIsThere = () => {
    const isWaiting = !video.paused && !video.seeking && video.readyState < HTMLMediaElement.HAVE_FUTURE_DATA;
    if (isCutOff && isWaiting) video.currentTime = video.buffered.start(0);
  };
  player.on(Player.Events.FRAG_LOADED, () => {
    isCutOff = false;
  });
  player.on(Player.Events.ERROR, (_, { fatal, type, details, response }) => {
    const isUnanswered = type === Player.ErrorTypes.NETWORK_ERROR && !response?.code;
    if (isUnanswered && video.loop && video.buffered.length > 0) {
      isCutOff = true;
      repeatWhatIsThere();
      clearTimeout(nextTry);
      if (fatal) nextTry = setTimeout(() => player.startLoad(), TIME_BETWEEN_TRIES_MS);
    } else if (fatal) onFail(`${type}: ${details}`);
  });
  video.addEventListener('waiting', repeatWhatIsThere);
  player.loadSource(uri);
  player.attachMedia(video);
  return () => {
    clearTimeout(nextTry);
    video.removeEventListener('waiting', repeatWhatIsThere);
    player.destroy();
  };
}
