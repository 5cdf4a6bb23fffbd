import { build, buildApp } from '../build.mjs';
import { runScript } from '../processes.mjs';
import { measureAnswers } from './answers.mjs';
import { measureConversations } from './conversations.mjs';
import { measureFirstPost } from './firstPost.mjs';
import { measureHistory } from './history.mjs';
import { measurePages } from './pages.mjs';
import {
  printAnswers,
  printConversations,
  printFirstPost,
  printHistory,
  printPages,
  printScrolling,
} from './report.mjs';
import { measureScrolling } from './scroll.mjs';

/** The least that this stack can show: one button of the toolkit, built as the app is built. */
const emptyPage = {
  name: 'empty-page',
  project: 'scripts/measure/empty-page',
  sources: ['scripts/measure/empty-page/pages', 'scripts/measure/empty-page/app.json'],
};

const tables = [
  [measurePages, printPages],
  [measureFirstPost, printFirstPost],
  [measureHistory, printHistory],
  [measureAnswers, printAnswers],
  [measureScrolling, printScrolling],
  [measureConversations, printConversations],
];

runScript(async () => {
  await buildApp();
  await build(emptyPage);
  let isGood = true;
  for (const [measure, print] of tables) {
    try {
      if (print(await measure()) === false) isGood = false;
    } catch (error) {
      // The other tables are worth having all the same.
      isGood = false;
      console.error(`\n✗ ${measure.name} broke off:`, error);
    }
  }
  process.exit(isGood ? 0 : 1);
});
