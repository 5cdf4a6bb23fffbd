import { build, buildApp } from '../build.mjs';
import { runScript } from '../processes.mjs';
import { measureAnswers } from './answers.mjs';
import { measureConversations } from './conversations.mjs';
import { measureFirstPost } from './firstPost.mjs';
import { measurePages } from './pages.mjs';
import { judge, printAnswers, printConversations, printFirstPost, printFlicks, printScrolling } from './report.mjs';
import { measureScrolling } from './scroll.mjs';

/** The least that this stack can show: one button of the toolkit, built as the app is built. */
const emptyPage = {
  name: 'empty-page',
  project: 'scripts/measure/empty-page',
  sources: ['scripts/measure/empty-page/pages', 'scripts/measure/empty-page/app.json'],
};

runScript(async () => {
  await buildApp();
  await build(emptyPage);
  const isGood = judge(await measurePages());
  printFirstPost(await measureFirstPost());
  const { lists, flicks } = await measureScrolling();
  printScrolling(lists);
  printFlicks(flicks);
  printConversations(await measureConversations());
  printAnswers(await measureAnswers());
  process.exit(isGood ? 0 : 1);
});
