import { allProducts, everydayFoods, otherFoods, type Food } from './foods';

const MOST_RESULTS = 40;

/** What else people call things, by how the database does. */
const OTHER_NAMES: Record<string, string> = {
  aubergine: 'eggplant',
  aubergines: 'eggplant',
  chilli: 'chili',
  porridge: 'oatmeal',
  rocket: 'arugula',
  sultanas: 'raisins',
  swede: 'rutabaga',
  wholemeal: 'whole wheat',
};

/** "crème brûlée" and "Creme Brulee" are the same. */
const plain = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().replaceAll('yogh', 'yog');
/** Each word stands behind a blank, so that one look tells whether any begins with a text. */
const inWords = (text: string) => ` ${(plain(text).match(/[\p{L}\p{N}%]+/gu) ?? []).join(' ')}`;

/** One berry finds berries, and the other way round. */
function spellingsOf(word: string): string[] {
  if (/[^s]s$/.test(word) && word.length > 3) {
    const singular = word.replace(/ies$/, 'y').replace(/(?<=o|sh|ch|x)es$|s$/, '');
    return [word, singular];
  }
  return /[^aeiou]y$/.test(word) ? [word, word.replace(/y$/, 'ies')] : [word];
}

interface Entry {
  food: Food;
  words: string;
  name: string;
  rank: number;
}

let known: Entry[] | undefined;

function entries(): Entry[] {
  known ??= [...everydayFoods(), ...allProducts(), ...otherFoods()].map((food) => ({
    food,
    words: inWords(`${food.name} ${food.brand}`),
    name: inWords(food.name),
    rank: food.isEveryday ? 0 : food.brand ? 1 : 2,
  }));
  return known;
}

/** "ham" means ham rather than a hamburger, and either rather than a sandwich with ham. */
function distance({ name }: Entry, beginnings: readonly string[]): number {
  if (beginnings.some((beginning) => `${name} `.startsWith(`${beginning} `))) return 0;
  return beginnings.some((beginning) => name.startsWith(beginning)) ? 1 : 2;
}

/**
 * Each word of the query begins a word of what is found. Everyday foods come first and packaged ones next; then names
 * that begin with the query, and shorter ones: whoever types "egg" wants the boiled one and not the eggnog.
 */
export function searchFoods(query: string): Food[] {
  const wanted = inWords(query)
    .split(' ')
    .filter(Boolean)
    .map((word) => spellingsOf(OTHER_NAMES[word] ?? word).map((spelling) => ` ${spelling}`));
  const [first] = wanted;
  if (!first) return [];
  return entries()
    .filter(({ words }) => wanted.every((spellings) => spellings.some((spelling) => words.includes(spelling))))
    .map((entry) => ({ ...entry, distance: distance(entry, first) }))
    .sort((a, b) => a.rank - b.rank || a.distance - b.distance || a.name.length - b.name.length)
    .slice(0, MOST_RESULTS)
    .map(({ food }) => food);
}
