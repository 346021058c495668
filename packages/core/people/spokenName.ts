/** What follows a comma and is no first name. */
const endings =
  /^(ab|ag|as|asa|aps|bv|co|corp|cpa|esq|gmbh|ii|iii|inc|iv|jr|kg|llc|llp|ltd|mba|md|oy|phd|plc|sa|sarl|sr|srl)$/i

/** "Müller, Jörg", as the address books of many companies write names, in the order in which people say them. */
export function spokenName(name: string): string {
  const [last = '', first = '', ...more] = name.split(',').map((part) => part.trim())
  const isTurned = last && more.length === 0 && /^[\p{L}\p{M}' -]+$/u.test(first) && !endings.test(first)
  return isTurned ? `${first} ${last}` : name.trim()
}
