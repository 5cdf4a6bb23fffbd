/**
 * Signs up a new account over the service's HTTP API and fills it with 120 workouts of the same
 * five exercises. The two signup requests come first, since the token from the second one has to
 * go with everything after them. What comes back is the name and password, so that the caller can
 * sign in by itself.
 */
const WORKOUTS = 120;
const exercises = ['Bench Press', 'Back Squat', 'Overhead Press', 'Deadlift', 'Plank'];

/** A new account with many workouts, whose exercises have pictures. */
export async function makeAthlete(url) {
  let access;
  // `access` is looked up at each call, so the signup requests go out without an Authorization
  // header and the later ones carry it.
  const ask = async (method, path, body) => {
    const headers = { 'Content-Type': 'application/json', ...(access && { Authorization: `Bearer ${access}` }) };
    const answer = await fetch(url + path, { method, headers, body: body && JSON.stringify(body) });
    if (!answer.ok) throw new Error(`${method} ${path} was answered with ${answer.status}`);
    return answer.json();
  };
  const account = { username: 'athlete', password: 'long enough' };
  const email = { email: 'athlete@example.com', acceptedTerms: true, acceptedPrivacy: true };
  const { flowToken } = await ask('POST', '/api/auth/signup/email/start/', email);
  ({ access } = await ask('POST', '/api/auth/signup/email/complete/', { flowToken, ...account }));

  const found = await Promise.all(
    exercises.map((name) => ask('GET', `/api/exercises/suggest/?limit=1&q=${encodeURIComponent(name)}`)),
  );
  const exerciseIds = found.flat().map(({ id }) => id);
  for (let count = 0; count < WORKOUTS; count++) {
    const { id } = await ask('POST', '/api/workouts/', { title: `Full Body ${count}` });
    await ask('POST', `/api/workouts/${id}/add_exercises/`, { exerciseIds });
  }
  return account;
}
