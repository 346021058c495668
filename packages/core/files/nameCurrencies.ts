/** Names the currency of each row in a column of its own where a table has several. Its first row is the head. */
export function nameCurrencies(
  table: string[][],
  currencies: (string | null | undefined)[],
  label: string,
): string[][] {
  if (new Set(currencies.filter(Boolean)).size < 2) return table
  return table.map((row, place) => [...row, place === 0 ? label : (currencies[place - 1] ?? '')])
}
