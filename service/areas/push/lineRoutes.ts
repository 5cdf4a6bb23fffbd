/*
 * Opens a browser tab's line for pushes. The token in the address says whose pushes it gets,
 * pushes go out as JSON, and each incoming message says whether the tab is visible.
 */
import type { Area } from '../../area';
import { flag, record, text } from '../../input';
import type { Socket } from '../../sockets';
import { openLine } from './lines';

const readAddress = record({ token: text({ min: 1, max: 4096 }) });
const readWord = record({ visible: flag });

export const area: Area = {
  routes(app, { data }) {
    app.get(
      '/ws/push/',
      {
        websocket: true,
        // The token says enough: it names the installation, and nobody else has it.
        config: { signIn: 'ignored' },
        // Refuses a bad address before the socket opens.
        preValidation: async ({ query }) => void readAddress(query),
      },
      (socket: Socket, { query }) => {
        const line = openLine(data, readAddress(query).token, (push) => socket.send(JSON.stringify(push)));
        socket.on('close', line.end);
        socket.on('message', (content) => {
          try {
            line.speak(readWord(JSON.parse(String(content))).visible);
          } catch {
            // Anything but a proper message ends the line.
            socket.close();
          }
        });
      },
    );
  },
};
