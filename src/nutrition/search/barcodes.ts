import type { CodeKind } from '@/native/barcodeScanner/types';

import type { SavedMeal } from '../foodRecords';

export const FOOD_BARCODE_TYPES = ['ean13', 'ean8', 'upc_a', 'upc_e', 'code128'] as const satisfies readonly CodeKind[];

/** Twelve digits on the packet may arrive as thirteen, with a zero before them. */
const bareCode = (code: string) => code.trim().replace(/^0+/, '');

export function findByBarcode(savedMeals: readonly SavedMeal[], code: string): SavedMeal | undefined {
  const wanted = bareCode(code);
  return wanted === '' ? undefined : savedMeals.find(({ barcode }) => bareCode(barcode) === wanted);
}
