/** Sizes of the groups by the number of digits; what follows them stands together. */
const groupsOf = (count: number) =>
  count <= 4 ? [] : count <= 7 ? [3] : count <= 10 ? [3, 3] : count === 11 ? [2, 3, 3] : [2, 3, 3, 3]

/** "+4790012345" as "+479 001 2345". */
export function formatPhoneNumber(typed: string): string {
  const sign = typed.trim().startsWith('+') ? '+' : ''
  let rest = typed.replace(/\D/g, '')
  const groups: string[] = []
  for (const size of groupsOf(rest.length)) {
    groups.push(rest.slice(0, size))
    rest = rest.slice(size)
  }
  return sign + [...groups, rest].filter(Boolean).join(' ')
}
