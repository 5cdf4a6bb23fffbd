// npm run dev: the app with hot reload, served by Expo, beside the service that it speaks to.
import { runScript, start, tools } from './processes.mjs';
import { installDependencies } from './setup/dependencies.mjs';

const servicePort = process.env.PORT || '4000';
const appPort = process.env.APP_PORT || '8081';

runScript(async () => {
  await installDependencies();
  const service = start(process.execPath, ['--import', 'tsx', 'service/main.ts', ...process.argv.slice(2)], {
    env: { PORT: servicePort },
  });
  const app = start(process.execPath, [tools.expo, 'start', '--web', '--port', appPort], {
    env: {
      EXPO_PUBLIC_API_URL: `http://127.0.0.1:${servicePort}`,
      EXPO_NO_TELEMETRY: '1',
      EXPO_NO_DEPENDENCY_VALIDATION: '1',
      BROWSER: 'none',
    },
  });
  console.log(`The app with hot reload will be at http://localhost:${appPort}`);
  // One without the other is of no use.
  service.once('close', () => app.kill());
  app.once('close', () => service.kill());
});
