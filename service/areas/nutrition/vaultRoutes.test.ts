/** @jest-environment node */
import { testService, type TestService } from '../../testService';

let service: TestService;
// All rows share one service. Each has a shelf to itself, which must be empty at first, as the
// lists below are compared whole.
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

// Each row has the shelf, what is sent, what comes back, a change and the result. Fields may be
// sent in snake_case and return in camelCase, and nutrients that were left out return as 0.
test.each([
  [
    'saved-meals',
    { name: 'Lunch box', icon: 'food', barcode: '96385074', serving_grams: 250, calories: 510, protein_g: 31.5 },
    { name: 'Lunch box', barcode: '96385074', servingGrams: 250, calories: 510, proteinG: 31.5, carbsG: 0, ironMg: 0 },
    { name: 'Box', serving_grams: null },
    { name: 'Box', servingGrams: null, calories: 510 },
  ],
  [
    'templates',
    { name: 'Sunday', icon: '', items: [{ name: 'Egg', calories: 78, protein_g: 6.3, fiber_g: 0 }] },
    { name: 'Sunday', items: [{ name: 'Egg', calories: 78, proteinG: 6.3 }] },
    { name: 'Monday' },
    { name: 'Monday', items: [{ name: 'Egg' }] },
  ],
  [
    'recipes',
    {
      name: 'Soup',
      servings: 4,
      ingredients: [{ name: 'Carrot', grams: 600, per100g: { calories: 41, fiberG: 2.8 } }],
    },
    { name: 'Soup', servings: 4, ingredients: [{ grams: 600, per100g: { calories: 41, fiberG: 2.8, fatG: 0 } }] },
    { name: 'Broth', servings: 2.5, ingredients: [] },
    { name: 'Broth', servings: 2.5, ingredients: [] },
  ],
])('%s are kept by name, changed and deleted', async (shelf, given, made, change, changed) => {
  const path = `/api/nutrition/${shelf}/`;
  const coach = await service.askAs('coach');
  const { body, status } = await coach(`POST ${path}`, given);
  expect([status, body]).toMatchObject([201, made]);
  const { body: other } = await coach(`POST ${path}`, { ...given, name: 'Another' });
  expect((await coach(`PATCH ${path}${body.id}/`, change)).body).toMatchObject(changed);
  // "Another" was made second but comes first by name, before Box, Monday and Broth.
  expect((await coach(`GET ${path}`)).body).toMatchObject([other, changed]);

  const ben = await service.askAs('ben');
  // Somebody else's entry is answered like a missing one. That the coach can still delete it shows
  // that it stayed.
  expect((await ben(`DELETE ${path}${body.id}/`)).status).toBe(404);
  expect((await coach(`DELETE ${path}${body.id}/`)).status).toBe(204);
  expect((await coach(`GET ${path}`)).body).toEqual([other]);
});
