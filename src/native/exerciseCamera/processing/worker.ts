import { finishRecording } from './finishRecording';
import type { Reply, Task } from './messages';
import { processVideo } from './processVideo';

const reply = (message: Reply) => self.postMessage(message);

function run(task: Task) {
  if (task.name === 'finishRecording') return finishRecording(task.file);
  return processVideo(task.file, task.startSec, task.endSec, (step) => reply({ step }));
}

self.onmessage = ({ data }: MessageEvent<Task>) => {
  run(data).then(
    (result) => reply({ result }),
    (error: unknown) => reply({ error: error instanceof Error ? error.message : String(error) }),
  );
};
