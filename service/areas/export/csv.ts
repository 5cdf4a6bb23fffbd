type Cell = string | number | boolean | null;

const toCell = (value: Cell) => {
  const text = value === null ? '' : String(value);
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
};

/** A table that spreadsheets open. Without the mark at its beginning, some of them misread every accent. */
export const toCsv = (heads: readonly string[], rows: readonly (readonly Cell[])[]): string =>
  `\uFEFF${[heads, ...rows].map((row) => row.map(toCell).join(',')).join('\r\n')}\r\n`;
