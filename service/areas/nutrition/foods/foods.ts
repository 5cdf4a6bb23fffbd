import { readFileSync } from 'node:fs';
import { join } from 'node:path';

import { nutrientsFrom, type Nutrients } from '../nutrients';

export interface Food {
  barcode: string;
  name: string;
  brand: string;
  servingSize: string;
  servingGrams: number | null;
  /** What people eat every day comes before what the laboratory has measured as well. */
  isEveryday: boolean;
  per100g: Nutrients;
}

type FoodRow = [name: string, serving: string, grams: number | null, ...nutrients: number[]];
type ProductRow = [barcode: string, name: string, brand: string, serving: string, grams: number, ...number[]];

const rowsOf = <Row>(file: string) => JSON.parse(readFileSync(join(__dirname, file), 'utf8')) as Row[];
const inOrder = (values: number[]) => nutrientsFrom((_, index) => values[index]!);

/** Runs `make` when somebody first asks. */
function once<T>(make: () => T): () => T {
  let made: { value: T } | undefined;
  return () => (made ??= { value: make() }).value;
}

const toFood =
  (isEveryday: boolean) =>
  ([name, servingSize, servingGrams, ...values]: FoodRow): Food => ({
    barcode: '',
    name,
    brand: '',
    servingSize,
    servingGrams,
    isEveryday,
    per100g: inOrder(values),
  });

// The many are read when somebody first looks for one, and not while the service starts.
export const everydayFoods = once(() => rowsOf<FoodRow>('everyday.json').map(toFood(true)));
export const otherFoods = once(() => rowsOf<FoodRow>('foods.json').map(toFood(false)));

export const allProducts = once((): Food[] =>
  rowsOf<ProductRow>('products.json').map(([barcode, name, brand, servingSize, servingGrams, ...values]) => ({
    barcode,
    name,
    brand,
    servingSize,
    servingGrams,
    isEveryday: false,
    per100g: inOrder(values),
  })),
);

/** A scanner may put a zero before the twelve digits that are printed, or take one away. */
export const bareCode = (barcode: string) => barcode.replace(/\D/g, '').replace(/^0+/, '');

export function productWith(barcode: string): Food | undefined {
  const wanted = bareCode(barcode);
  return wanted === '' ? undefined : allProducts().find((product) => bareCode(product.barcode) === wanted);
}
