import { languageWritten } from '~/packages/core/languages/languageWritten'

/** Where ads can be sent, by the id under which a workspace keeps the address. */
export const jobBoards = [
  { id: 'linkedin', name: 'LinkedIn' },
  { id: 'indeed', name: 'Indeed' },
  { id: 'glassdoor', name: 'Glassdoor' },
  { id: 'finn', name: 'FINN' },
  { id: 'stepstone', name: 'StepStone' },
] as const

/** What people outside see. */
export const isPublished = (status: string): boolean => status === 'open' || status === 'published'

/** What an offer should say, and does not. */
export type OfferGap = 'pay' | 'start' | 'leave' | 'notice' | 'gaps'

/** One thing, or several behind each other in a line. */
const wanted: Record<OfferGap, RegExp[][]> = {
  pay: [
    [/\b(pay|salary|wage|lønn)\b/i, /\d/],
    [/\d{3}/, /\b(a year|a month|per year|per month|i året|i måneden)\b/i],
    [/\d/, /\b(an hour|per hour|i timen)\b/i],
  ],
  start: [[/\b(first day|start|starts|begins?|from|tiltredelse|starter|begynner)\b/i, /\d/]],
  leave: [[/\b(leave|holidays?|vacation|ferie)\b/i]],
  notice: [[/\b(notice|oppsigelse\w*)\b/i]],
  gaps: [[/\[[^\]\n]{2,60}\]/], [/_{4}/], [/\{\{/, /\}\}/]],
}

function holds(line: string, things: RegExp[]): boolean {
  let rest = line
  return things.every((thing) => {
    const found = thing.exec(rest)
    if (found) rest = rest.slice(found.index + found[0].length)
    return found
  })
}

/** We know in few languages how an offer says these things. */
export const readsOffer = (text: string): boolean => ['en', 'no', 'da'].includes(languageWritten(text))

/** Reads a written offer for what the law and good sense ask for. */
export function offerGaps(text: string): OfferGap[] {
  const lines = text.split('\n')
  const names: OfferGap[] = readsOffer(text) ? (Object.keys(wanted) as OfferGap[]) : ['gaps']
  // All are wanted but the gaps that somebody has left open.
  return names.filter(
    (name) => wanted[name].some((things) => lines.some((line) => holds(line, things))) === (name === 'gaps'),
  )
}
