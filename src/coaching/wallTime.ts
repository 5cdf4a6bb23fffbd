import { localDateOf } from '@/core/localDate';
import { twoDigits } from '@/core/numbers';

const HAS_ZONE = /T.*(Z|[+-]\d\d:?\d\d)$/i;

/** What the clock on the wall says at a moment, without a zone: "2027-03-01T18:30:00". */
export const wallTimeOf = (moment: Date): string =>
  `${localDateOf(moment)}T${[moment.getHours(), moment.getMinutes(), moment.getSeconds()].map(twoDigits).join(':')}`;

/** The same of an appointment's time, which comes as the clock's or with a zone. */
export const wallTimeFrom = (at: string): string =>
  HAS_ZONE.test(at) && !Number.isNaN(Date.parse(at)) ? wallTimeOf(new Date(at)) : at;
