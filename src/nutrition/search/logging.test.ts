/*
 * Runs the basket hook and the scanning hook against a nutrition store whose actions the tests
 * replace, so that a test decides when a request succeeds, fails or stays open. The replacing has
 * to come before renderHook, because useBasket takes addMeal and fetchSummary from the store as it
 * renders. What the user would be told is read from the dialog store, and a button is pressed by
 * calling its onPress.
 */
import { act, renderHook } from '@testing-library/react';

import { useDialogStore } from '@/shell/dialog/appAlert';
import { startOver } from '@/testing/startOver';

import { normalizeSavedMeal, type Food } from '../foodRecords';
import type { MealDraft } from '../records';
import { useNutritionStore } from '../store';
import { portionedItem } from './basket';
import { useBasket } from './useBasket';
import { useScanning } from './useScanning';

/**
 * Jest lifts jest.mock above the other statements and lets its factory use outside variables only
 * if their names begin with "mock". The value sits in an object and is read at each call, so a
 * test can still change it.
 */
const mockCamera = { isAllowed: true };
jest.mock('@/native/barcodeScanner', () => ({
  barcodeScanner: { askForCamera: async () => mockCamera.isAllowed },
}));

/**
 * One portion keeps the bare name, without "×1". Each call makes a new object, which counts
 * because the basket removes items by identity.
 */
const item = (name: string) => portionedItem({ name, calories: 100, protein_g: 1, carbs_g: 2, fat_g: 3 }, 1);
const dialog = () => useDialogStore.getState().config;

beforeEach(() => {
  startOver();
  useDialogStore.getState().close();
  // The last test refuses the camera, so permission is given back here.
  mockCamera.isAllowed = true;
});

test('a basket that broke off logs only the rest at the next try', async () => {
  const logged: MealDraft[] = [];
  let failures = 1;
  useNutritionStore.setState({
    addMeal: async (meal) => {
      // The count goes down only for Rice: the first attempt sees 1 and throws, the later ones see
      // 0 or less and pass.
      if (meal.name === 'Rice' && failures-- > 0) throw new Error('The disk is full');
      logged.push(meal);
    },
    // Nobody takes the day's missing summary for a failed log.
    fetchSummary: () => Promise.reject(new Error('no reception')),
  });
  const onLogged = jest.fn();
  const { result } = renderHook(() => useBasket(onLogged));
  // Two equal portions of Rice are two objects. Removing by name instead would drop both once the
  // first is logged.
  act(() => result.current.add(item('Soup'), item('Rice'), item('Rice')));
  // The handler is read anew at each call, so the second try works on the shortened basket and not
  // on the one of the first render.
  const log = () => act(() => result.current.handleLogAll('2027-01-01', 'lunch'));

  await log();
  expect(dialog()).toMatchObject({ message: 'Could not log all foods. Anything already logged is saved.' });
  // Soup left the basket as soon as it was logged. The loop ended at the first Rice, so the second
  // was never tried.
  expect(result.current.basket.map(({ name }) => name)).toEqual(['Rice', 'Rice']);
  expect(onLogged).not.toHaveBeenCalled();

  await log();
  expect(logged.map(({ name }) => name)).toEqual(['Soup', 'Rice', 'Rice']);
  expect(logged[0]).toMatchObject({
    date: '2027-01-01',
    meal_type: 'lunch',
    time: expect.stringMatching(/^\d\d:\d\d$/),
  });
  expect(result.current).toMatchObject({ basket: [], isLogging: false });
  expect(onLogged).toHaveBeenCalledTimes(1);
});

test('a food that is added while the others are logged stays in the basket', async () => {
  let go = () => {};
  useNutritionStore.setState({
    // The log hangs at its first food until go is called.
    addMeal: () => new Promise<void>((resolve) => (go = resolve)),
    fetchSummary: async () => {},
  });
  const { result } = renderHook(() => useBasket(() => {}));
  act(() => result.current.add(item('Soup')));
  // With void, act gets no promise. It would otherwise wait for a log that can't end before go is
  // called further down.
  act(() => void result.current.handleLogAll('2027-01-01', 'lunch'));
  act(() => result.current.add(item('Rice')));
  // The running log goes through the basket as it was when it started, without Rice. Since Rice is
  // still left at the end, the basket isn't let go.
  await act(async () => go());
  expect(result.current.basket.map(({ name }) => name)).toEqual(['Rice']);
});

describe('a scanned code', () => {
  const found = { handleLogSaved: jest.fn(), onFood: jest.fn(), onUnknown: jest.fn() };
  const yogurt = normalizeSavedMeal({ id: 7, name: 'Yogurt', calories: 97, barcode: '012345678905' });
  // Each lookup is kept with the means to settle it, in the order of the requests.
  const lookups: { code: string; answer(food: Food | null): void; fail(): void }[] = [];

  beforeEach(() => {
    jest.clearAllMocks();
    // Emptied in place, because the tests and the store action share this one array.
    lookups.length = 0;
    useNutritionStore.setState({
      savedMeals: [yogurt],
      lookupBarcode: (code) =>
        new Promise((answer, reject) => lookups.push({ code, answer, fail: () => reject(new Error('no reception')) })),
    });
  });
  const open = async () => {
    const { result } = renderHook(() => useScanning(found));
    await act(() => result.current.handleOpenScanner());
    return result;
  };

  test('is looked for in the vault first, without a request', async () => {
    const scanner = await open();
    // Thirteen digits against the twelve of the saved meal: without their leading zeros both are
    // 12345678905.
    await act(async () => scanner.current.onCode('0012345678905'));
    expect(scanner.current.isOpen).toBe(false);
    expect(dialog()).toMatchObject({ title: 'From your vault', message: 'Yogurt · 97 kcal — log it?' });
    dialog()!.buttons[1]!.onPress!();
    expect(found.handleLogSaved).toHaveBeenCalledWith(yogurt);
    expect(lookups).toEqual([]);
  });

  test('is looked up once, however often the camera reports it', async () => {
    const scanner = await open();
    // All three reports come in one go with no render between them, so a check of rendered state
    // alone would let the second through. Even another code, 66, starts no lookup while 55 is
    // pending.
    await act(async () => ['55', '55', '66'].forEach(scanner.current.onCode));
    expect(scanner.current.isLookingUp).toBe(true);
    expect(lookups).toHaveLength(1);
    // Null is an answer: the database doesn't have this code. A request that fails is another
    // case, tested next.
    await act(async () => lookups[0]!.answer(null));
    expect(found.onUnknown).toHaveBeenCalledWith('55');
    expect(scanner.current).toMatchObject({ isOpen: false, isLookingUp: false });
  });

  test('that nobody could look up is no unknown one', async () => {
    const scanner = await open();
    await act(async () => scanner.current.onCode('55'));
    await act(async () => lookups[0]!.fail());
    expect(dialog()).toMatchObject({ message: 'Could not reach the food database. Try again.' });
    expect(found.onUnknown).not.toHaveBeenCalled();

    // Looks into the dialog that is open at the time of the press, since the second failure brings
    // a new one.
    const press = (name: string) => dialog()!.buttons.find(({ text }) => text === name)!.onPress!();
    await act(async () => press('Try again'));
    // The code is looked up again without another report from the camera.
    expect(scanner.current).toMatchObject({ isOpen: true, isLookingUp: true });
    await act(async () => lookups[1]!.fail());
    await act(async () => press('Type in the label'));
    expect(found.onUnknown).toHaveBeenCalledWith('55');
  });

  test('leads nowhere once the scanner is closed', async () => {
    const scanner = await open();
    await act(async () => scanner.current.onCode('55'));
    act(() => scanner.current.onClose());
    // Both an answer that comes late and a code reported after closing are ignored.
    await act(async () => lookups[0]!.answer(null));
    await act(async () => scanner.current.onCode('55'));
    expect(found.onUnknown).not.toHaveBeenCalled();
    expect(lookups).toHaveLength(1);
  });

  test('needs the camera', async () => {
    mockCamera.isAllowed = false;
    const scanner = await open();
    expect(scanner.current.isOpen).toBe(false);
    expect(dialog()).toMatchObject({ title: 'Camera access needed' });
  });
});
