import { hoursOf, weekdayNames, weekdayOf } from '~/packages/core/ordering/openingHours'

export type ReadBooking = {
  intent: 'book' | 'cancel' | 'other'
  party_size?: number
  date?: string
  time?: string
  guest_name?: string
}

const numbers = [
  'one en ett én',
  'two to',
  'three tre',
  'four fire',
  'five fem',
  'six seks',
  'seven sju syv',
  'eight åtte',
  'nine ni',
  'ten ti',
  'eleven elleve',
  'twelve tolv',
]
const numberWords = new Map(
  numbers.flatMap((words, place) => words.split(' ').map((word) => [word, place + 1] as const)),
)
const count = `(\\d{1,3}|${[...numberWords.keys()].join('|')})`
const numberOf = (word = '') => numberWords.get(word.toLowerCase()) ?? Number(word)

const dayWords = [
  'sunday søndag',
  'monday mandag',
  'tuesday tirsdag',
  'wednesday onsdag',
  'thursday torsdag',
  'friday fredag',
  'saturday lørdag',
]
const cancelWords = /\b(cancel|call off|delete|avbestill|avlys|kanseller|slett)\b/iu
const later = (today: string, days: number) =>
  new Date(Date.parse(today) + days * 86_400_000).toISOString().slice(0, 10)

/** Letters of all languages count as part of a word. */
const word = (pattern: string) => new RegExp(`(?<![\\p{L}\\d])(?:${pattern})(?![\\p{L}\\d])`, 'iu')

function readDay(words: string, today: string): [date: string, found: string] | undefined {
  const written = /\b(\d{4}-\d{2}-\d{2})\b/.exec(words)
  if (written && !Number.isNaN(Date.parse(written[1]!))) return [written[1]!, written[0]]
  const near = [
    ['today|tonight|i dag|i kveld', 0],
    ['day after tomorrow|i overmorgen|overimorgen', 2],
    ['tomorrow|i morgen', 1],
  ] as const
  for (const [pattern, days] of near) {
    const found = word(pattern).exec(words)
    if (found) return [later(today, days), found[0]]
  }
  for (const [day, names] of dayWords.entries()) {
    const found = word(`(?:on |på |next |neste )?(?:${names.replace(' ', '|')})`).exec(words)
    if (found) return [later(today, (day - weekdayOf(today) + 7) % 7 || 7), found[0]]
  }
  return undefined
}

/** "At eight" is the evening, unless only the morning lies within the opening hours. */
function hourOf(hour: number, half: string | undefined, date: string, opening: unknown): number {
  if (half) return (hour % 12) + (half.toLowerCase().startsWith('p') ? 12 : 0)
  if (hour === 0 || hour > 11) return hour
  const { open, close } = hoursOf(opening, weekdayNames[weekdayOf(date)]!)
  const isOpenAt = (one: number) => {
    const time = `${String(one).padStart(2, '0')}:00`
    return close > open ? time >= open && time < close : time >= open || time < close
  }
  return isOpenAt(hour) && !isOpenAt(hour + 12) ? hour : hour + 12
}

/** Number, day, hour and name of a booking in plain words: "four tomorrow at eight, Nordhem Living". */
export function readBooking(utterance: string, today: string, opening: unknown): ReadBooking {
  let rest = ` ${utterance.slice(0, 500)} `
  const take = (found: string) => void (rest = rest.replace(found, ' , '))
  const isCancel = cancelWords.test(rest)
  if (isCancel) rest = rest.replace(cancelWords, ' ')
  const day = readDay(rest, today)
  if (day) take(day[1])
  const at =
    new RegExp(
      `(?<!\\p{L})(?:at|kl\\.?|klokken|klokka)\\s*${count}(?:[:.](\\d{2}))?\\s*(am|pm|a\\.m\\.|p\\.m\\.)?(?!\\p{L})`,
      'iu',
    ).exec(rest) ??
    /(?<!\d)(\d{1,2})[:.](\d{2})\s*(am|pm)?(?!\d)/i.exec(rest) ??
    /(?<!\d)(\d{1,2})()\s*(am|pm)\b/i.exec(rest)
  if (at) take(at[0])
  const size =
    new RegExp(
      `(?<!\\p{L})(?:(?:a )?table (?:for|of)|party of|bord (?:til|for)|for|til)\\s+${count}(?!\\p{L})`,
      'iu',
    ).exec(rest) ?? word(`${count}(?: people| persons| guests| pax| personer| gjester)?`).exec(rest)
  const party = size && !isCancel ? numberOf(size[1]) : undefined
  if (size && party) take(size[0])
  const hour = at ? numberOf(at[1]) : undefined
  const name = rest
    .split(/[,;:.!?\n]/)
    .map((part) =>
      part
        .replace(
          /(?<!\p{L})(book(?:ing)?|reserve|reservation|a|the|table|please|for|under|name|is|by|of|people|persons|guests|bestill(?:ing)?(?:en)?|reserver|reservasjon(?:en)?|et|bord(?:et)?|til|på|navn|navnet|vennligst|at|on)(?!\p{L})/giu,
          ' ',
        )
        .replace(/\s+/g, ' ')
        .trim(),
    )
    .find((part) => /\p{L}{2}/u.test(part))
  const date = day?.[0]
  const hasDetails = party !== undefined || date !== undefined || hour !== undefined
  return {
    intent: isCancel
      ? 'cancel'
      : hasDetails || word('table|book|reserve|bord|bestill').test(utterance)
        ? 'book'
        : 'other',
    ...(party && party <= 500 && { party_size: party }),
    ...(date && { date }),
    ...(hour !== undefined &&
      hour < 24 && {
        time: `${String(hourOf(hour, at?.[3], date ?? today, opening)).padStart(2, '0')}:${at?.[2] || '00'}`,
      }),
    ...(name && { guest_name: name.slice(0, 200) }),
  }
}
