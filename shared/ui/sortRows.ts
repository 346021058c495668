/** What a column sorts by. */
export type SortValue = string | number | null | undefined

/** Words as people sort them, numbers by their size. What has no value comes last, either way. */
export function sortRows<Row>(
  rows: Row[],
  valueOf: (row: Row) => SortValue,
  isDescending: boolean,
  language: string,
): Row[] {
  const words = new Intl.Collator(language, { numeric: true })
  const isEmpty = (value: SortValue) => value === null || value === undefined || value === ''
  const compare = (one: SortValue, other: SortValue) =>
    typeof one === 'number' && typeof other === 'number' ? one - other : words.compare(String(one), String(other))
  return rows
    .map((row) => ({ row, value: valueOf(row) }))
    .toSorted(({ value: one }, { value: other }) => {
      if (isEmpty(one) || isEmpty(other)) return Number(isEmpty(one)) - Number(isEmpty(other))
      return compare(one, other) * (isDescending ? -1 : 1)
    })
    .map(({ row }) => row)
}
