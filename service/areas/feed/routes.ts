import type { Area } from '../../area';
import { page } from '../../paging';

/** What people post. Nobody can post yet, so both feeds are empty. */
export const area: Area = {
  routes(app) {
    const config = { signIn: 'optional' } as const;
    app.get('/api/feed/media/', { config }, (request) => page(request, [], (post) => post));
    app.get('/api/running/feed/', { config }, () => ({ results: [], nextOffset: null }));
  },
};
