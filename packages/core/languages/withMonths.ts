/** How a month is called behind its day, where formatters write it as in a calendar. */
const months: Record<string, Record<string, string | undefined> | undefined> = {
  sl: {
    januar: 'januarja',
    februar: 'februarja',
    marec: 'marca',
    april: 'aprila',
    maj: 'maja',
    junij: 'junija',
    julij: 'julija',
    avgust: 'avgusta',
    september: 'septembra',
    oktober: 'oktobra',
    november: 'novembra',
    december: 'decembra',
  },
  sr: {
    januar: 'januara',
    februar: 'februara',
    mart: 'marta',
    april: 'aprila',
    maj: 'maja',
    jun: 'juna',
    jul: 'jula',
    avgust: 'avgusta',
    septembar: 'septembra',
    oktobar: 'oktobra',
    novembar: 'novembra',
    decembar: 'decembra',
  },
}

/** Days as a Slovenian or Serbian sentence says them: "do 14. januarja 2027". */
export function withMonths(values: Record<string, unknown>, tag: string): Record<string, unknown> {
  const names = months[tag.slice(0, 2)]
  if (!names) return values
  const write = (value: unknown) =>
    typeof value === 'string'
      ? value.replace(/(\d\.\s)(\p{Ll}+)/gu, (day, number: string, month: string) =>
          names[month] ? number + names[month] : day,
        )
      : value
  return Object.fromEntries(Object.entries(values).map(([name, value]) => [name, write(value)]))
}
