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

const wanted: Record<Exclude<OfferGap, 'gaps'>, RegExp> = {
  pay: /\b(pay|salary|wage|lønn)\b[^\n]*\d|\d{3}[^\n]*\b(a year|a month|per year|per month|i året|i måneden)\b|\d[^\n]*\b(an hour|per hour|i timen)\b/i,
  start: /\b(start|starts|begins?|from|tiltredelse|starter|begynner)\b[^\n]*\d/i,
  leave: /\b(leave|holidays?|vacation|ferie)\b/i,
  notice: /\b(notice|oppsigelse\w*)\b/i,
}

/** Reads a written offer for what the law and good sense ask for. */
export const offerGaps = (text: string): OfferGap[] => [
  ...(Object.keys(wanted) as (keyof typeof wanted)[]).filter((name) => !wanted[name].test(text)),
  ...(/\[[^\]\n]{2,60}\]|_{4,}|\{\{.*?\}\}/.test(text) ? (['gaps'] as const) : []),
]
