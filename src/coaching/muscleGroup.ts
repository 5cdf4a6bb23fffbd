/** Many write how to do an exercise where its muscle group belongs: "Legs. Three seconds down." is "Legs" in a list. */
export const muscleGroupIn = (text: string): string => text.split(/[.\n]/, 1)[0]!.trim();
