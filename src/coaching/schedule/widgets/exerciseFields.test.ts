/*
 * Checks how typed texts become the values to save, first with blank fields, then with filled
 * ones.
 */
import { exerciseChangesOf } from './exerciseFields';

// The second case covers a decimal comma, zero seconds that turn into null, and notes that keep
// their spaces.
test.each([
  [
    { name: ' ', sets: '', reps: '', seconds: '', rest: '', weight: '', notes: '' },
    { sets: 3, reps: null, durationSec: null, restSec: 60, weightKg: 0, coachNotes: '' },
  ],
  [
    { name: 'Slow squat', sets: '4', reps: '8', seconds: '0', rest: '90', weight: '12,5', notes: ' Hold. ' },
    {
      nameOverride: 'Slow squat',
      sets: 4,
      reps: 8,
      durationSec: null,
      restSec: 90,
      weightKg: 12.5,
      coachNotes: ' Hold. ',
    },
  ],
])('%j is saved as %j', (fields, changes) => {
  expect(exerciseChangesOf(fields)).toEqual(changes);
});
