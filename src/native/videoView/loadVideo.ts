import { loadStream } from './loadStream';

const isStream = (uri: string) => /\.m3u8($|[?#])/i.test(uri);

/** Loads what lies at an address into the element. The function it gives ends that. */
export function loadVideo(video: HTMLVideoElement, uri: string, onFail: (message: string) => void): () => void {
  const leave = isStream(uri) ? loadStream(video, uri, onFail) : loadFile(video, uri, onFail);
  return () => {
    leave();
    video.removeAttribute('src');
    // Without this the element goes on holding the last picture and its connection.
    video.load();
  };
}

function loadFile(video: HTMLVideoElement, uri: string, onFail: (message: string) => void): () => void {
  const fail = () => onFail(video.error?.message || `The video can't be played (${video.error?.code})`);
  video.addEventListener('error', fail);
  video.src = uri;
  return () => video.removeEventListener('error', fail);
}
