import type { Award } from '~/backend/functions/people/regulations/statutory'
import { coinDigits } from '~/packages/core/coins'

const periodWords: Record<string, string> = { monthly: 'a month', weekly: 'a week', hourly: 'an hour' }

export type JobFacts = {
  title: string
  department: string
  location: string
  employment_type: string
  experience_level: string
  salary_min: number | null
  salary_max: number | null
  salary_currency: string
  salary_frequency: string
}

/** "EUR 11.40 – 12.50 an hour, before tax", or nothing. */
function payText(currency: string, period: string, ...amounts: (number | null)[]): string {
  const digits = coinDigits(currency)
  const format = {
    minimumFractionDigits: digits,
    maximumFractionDigits: digits,
    trailingZeroDisplay: 'stripIfInteger',
  } as const
  const known = [...new Set(amounts.flatMap((amount) => (amount ? [amount.toLocaleString('en', format)] : [])))]
  return known.length > 0 ? `${currency} ${known.join(' – ')} ${periodWords[period] ?? 'a year'}, before tax` : ''
}

export const typeText = (type: string): string => type.replaceAll('_', ' ')

const dayText = (day: string) =>
  new Date(`${day}T12:00:00Z`).toLocaleDateString('en-GB', { dateStyle: 'long', timeZone: 'UTC' })

const points = (facts: [name: string, value: string][]) =>
  facts.flatMap(([name, value]) => (value ? [`- **${name}:** ${value}`] : [])).join('\n')

/** An ad from the facts alone, where no AI writes one. */
export function plainAd(job: JobFacts): string {
  const where = [job.department && `in ${job.department}`, job.location && `in ${job.location}`].filter(Boolean)
  return [
    `# ${job.title}`,
    `We are looking for a ${job.title} to join us${where.length > 0 ? ` ${where.join(', ')}` : ''}.`,
    '## What we offer',
    points([
      ['Employment', typeText(job.employment_type)],
      ['Experience', job.experience_level],
      ['Pay', payText(job.salary_currency, job.salary_frequency, job.salary_min, job.salary_max)],
    ]),
    '## How to apply',
    'Tell us who you are and why this is the right job for you. We answer everybody.',
  ]
    .filter(Boolean)
    .join('\n\n')
}

export type OfferFacts = {
  offer_type: string
  name: string
  company: string
  position: string
  department: string
  employment_type: string
  salary: string
  currency: string
  salary_frequency: string
  manager_name: string
  start_date: string
  benefits: string
  custom_notes: string
  response_deadline: string
}

/** What the law grants at least, in a sentence of an offer. */
export const lawText = (award: Award | undefined): string =>
  award
    ? `The law grants at least ${award.annual_leave_days} days of leave a year. The trial period lasts up to ${award.probation_months} months, the notice period at least ${award.notice_period_months} month${award.notice_period_months === 1 ? '' : 's'}.`
    : 'Leave and the notice period follow the law and our leave policy.'

/** What is offered, unless it is simply employment. */
const offered: Record<string, string | undefined> = {
  promotion: 'a promotion',
  internship: 'an internship',
  freelance: 'freelance work',
}

/** An offer from what is known, where no AI writes one. */
export function plainOffer(offer: OfferFacts, award: Award | undefined): string {
  return [
    `Subject: Offer of ${offered[offer.offer_type] ?? 'employment'} as ${offer.position}`,
    `Dear ${offer.name || 'candidate'},`,
    `We would like you to join ${offer.company} as **${offer.position}**${offer.department ? ` in ${offer.department}` : ''}.`,
    '### Terms',
    points([
      ['Employment', typeText(offer.employment_type)],
      ['Pay', payText(offer.currency, offer.salary_frequency, Number(offer.salary) || null)],
      ['Start', offer.start_date && dayText(offer.start_date)],
      ['You report to', offer.manager_name],
      ['Benefits', offer.benefits],
    ]),
    offer.custom_notes,
    lawText(award),
    offer.response_deadline && `We hold this offer for you until ${dayText(offer.response_deadline)}.`,
    `Kind regards,\n${offer.company}`,
  ]
    .filter(Boolean)
    .join('\n\n')
}
