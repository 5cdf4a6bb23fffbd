/** As the profile keeps them, in the order of the alphabet. */
export const COUNTRIES: readonly string[] = (
  'Afghanistan, Albania, Algeria, Angola, Argentina, Armenia, Australia, Austria, Azerbaijan, Bahrain, Bangladesh, ' +
  'Belarus, Belgium, Bolivia, Bosnia and Herzegovina, Brazil, Bulgaria, Cambodia, Cameroon, Canada, Chile, China, ' +
  'Colombia, Congo, Costa Rica, Croatia, Cuba, Cyprus, Czech Republic, Denmark, Dominican Republic, Ecuador, Egypt, ' +
  'El Salvador, Estonia, Ethiopia, Finland, France, Georgia, Germany, Ghana, Greece, Guatemala, Honduras, Hong Kong, ' +
  'Hungary, India, Indonesia, Iran, Iraq, Ireland, Israel, Italy, Jamaica, Japan, Jordan, Kazakhstan, Kenya, Kuwait, ' +
  'Latvia, Lebanon, Libya, Lithuania, Luxembourg, Malaysia, Malta, Mexico, Moldova, Morocco, Mozambique, Myanmar, ' +
  'Nepal, Netherlands, New Zealand, Nigeria, Norway, Oman, Pakistan, Panama, Paraguay, Peru, Philippines, Poland, ' +
  'Portugal, Puerto Rico, Qatar, Romania, Russia, Saudi Arabia, Senegal, Serbia, Singapore, Slovakia, Slovenia, ' +
  'South Africa, South Korea, Spain, Sri Lanka, Sudan, Sweden, Switzerland, Syria, Taiwan, Tanzania, Thailand, ' +
  'Tunisia, Turkey, Uganda, Ukraine, United Arab Emirates, United Kingdom, United States, Uruguay, Uzbekistan, ' +
  'Venezuela, Vietnam, Yemen, Zimbabwe'
).split(', ');

/**
 * Finds the search anywhere in a name, whatever the case: "land" gives Finland as well as
 * Netherlands. What is found keeps the order of the list, and a search that matches nothing gives
 * an empty one.
 */
export function findCountries(search: string): readonly string[] {
  // Only the blanks at the ends go; one inside has to match, so "newzealand" finds nothing.
  const wanted = search.trim().toLowerCase();
  // A blank search hands out the shared list itself, not a copy, so nobody may sort or change the
  // result in place.
  return wanted === '' ? COUNTRIES : COUNTRIES.filter((name) => name.toLowerCase().includes(wanted));
}
