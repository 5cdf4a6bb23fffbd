import { createFlights } from '../runtime/current';

// Here, because each of the two waits for the other.
export const registrations = createFlights<unknown>();
export const repairs = createFlights<void>();
