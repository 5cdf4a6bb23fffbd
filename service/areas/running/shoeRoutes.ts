/*
 * Lets the viewer list, add and retire their shoes. Every shoe in an answer goes through
 * `shoeRecord`, which adds up its distance from the runs at that moment. No total is stored, so a
 * deleted or merged run needs no correction here.
 */
import type { Area } from '../../area';
import { changes, flag, record, title } from '../../input';
import { Refusal } from '../../refusal';
import { runs, shoes, type ShoeRow } from './records';

const LIFESPAN_KM = 700;
const readShoe = record({ name: title });
const readChanges = changes({ retired: flag });

export const area: Area = {
  routes(app, { data }) {
    const table = data.table(shoes);

    const shoeRecord = ({ personId, ...shoe }: Readonly<ShoeRow>) => {
      const worn = data.table(runs).filter((run) => run.personId === personId && run.shoeId === shoe.id);
      // Metres are summed first and rounded once: three runs of 5400 m give 16 km, where rounding
      // each would give 15.
      return { ...shoe, totalKm: Math.round(worn.reduce((metres, run) => metres + run.distanceM, 0) / 1000) };
    };

    app.get('/api/running/shoes/', (request) =>
      table.filter((shoe) => shoe.personId === request.viewer.id).map(shoeRecord),
    );

    app.post('/api/running/shoes/', (request) => {
      const { name } = readShoe(request.body);
      return shoeRecord(table.insert({ personId: request.viewer.id, name, lifespanKm: LIFESPAN_KM, retired: false }));
    });

    app.patch<{ Params: { id: string } }>('/api/running/shoes/:id/', (request) => {
      const shoe = table.get(request.params.id);
      // A missing shoe and somebody else's get the same answer.
      if (shoe?.personId !== request.viewer.id) throw new Refusal(404, 'This shoe does not exist.');
      return shoeRecord(table.update(shoe.id, readChanges(request.body)));
    });
  },
};
