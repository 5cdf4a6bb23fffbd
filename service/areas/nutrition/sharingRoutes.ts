/*
 * Lets a client read and set whether their active coaching links share nutrition. Both routes
 * start from the viewer's own links, so a request never names another client. The flag lives on
 * each link, not on the person.
 */
import type { Area } from '../../area';
import { flag, record } from '../../input';
import { Refusal } from '../../refusal';
import { coachLinks } from '../coaching/records';

const readShared = record({ share: flag });

/** Whether somebody's coach sees how they eat. It ends with the coach: the next one has to be let in anew. */
export const area: Area = {
  routes(app, { data }) {
    const links = data.table(coachLinks);
    const linksOf = (clientId: number) =>
      links.filter((link) => link.clientId === clientId && link.status === 'active');
    const answer = (clientId: number) => {
      const own = linksOf(clientId);
      // One sharing link is enough to report sharing.
      return { hasCoach: own.length > 0, share: own.some(({ sharesNutrition }) => sharesNutrition) };
    };

    app.get('/api/coaching/sharing/nutrition/', ({ viewer }) => answer(viewer.id));

    app.post('/api/coaching/sharing/nutrition/', ({ body, viewer }) => {
      const { share } = readShared(body);
      const own = linksOf(viewer.id);
      if (own.length === 0) throw new Refusal(409, 'You have no coach to share with.');
      for (const { id } of own) links.update(id, { sharesNutrition: share });
      // Looks the links up again, now that the updates are made.
      return answer(viewer.id);
    });
  },
};
