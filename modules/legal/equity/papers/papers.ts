import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { text, type Text } from '~/packages/core/text'
import { writeDay } from '~/shared/ui/days'
import type { GrantConditions } from '~/modules/legal/equity/equity'

/** What can be written about a company's shares. */
export const paperTypes: Record<string, Text> = {
  esop_grant_agreement: text('equity:paper.grantAgreement', 'Grant agreement'),
  board_resolution: text('equity:paper.resolution', 'Board resolution'),
  exercise_notice: text('equity:paper.exerciseNotice', 'Notice of exercise'),
}

export type Placeholder = { key: string; label: string; category: string; description: string; required: boolean }
const standard = (key: string, label: string, category: string, description: string, required = true): Placeholder => ({
  key: `{{${key}}}`,
  label,
  category,
  description,
  required,
})

export const standardPlaceholders: Placeholder[] = [
  standard('company_name', 'Company', 'company', 'Who grants the shares'),
  standard('company_jurisdiction', 'Seat', 'company', 'Where the company is registered'),
  standard('holder', 'Holder with address', 'holder', 'Who gets the shares, and where they live if that is known'),
  standard('employee_name', 'Holder', 'holder', 'Who gets the shares'),
  standard('employee_address', 'Address of the holder', 'holder', 'Where they live', false),
  standard('granted', 'What is granted', 'grant', 'How many options, units or warrants, and what one costs'),
  standard('shares', 'Number of shares', 'grant', 'How many are granted'),
  standard('exercise_price', 'Exercise price', 'grant', 'What one share costs'),
  standard('grant_date', 'Grant date', 'grant', 'The day of the grant'),
  standard('vesting_terms', 'Vesting', 'grant', 'Over how many months they vest, and from when on'),
  standard('exercise_terms', 'Exercise', 'grant', 'How what has vested becomes shares'),
  standard('leaver_terms', 'Terms for leavers', 'grant', 'What those keep who leave, and what a sale changes', false),
  standard('jurisdiction', 'Governing law', 'paper', 'The law that holds'),
]

const gap = /\{\{\s*([\w .-]{1,60}?)\s*\}\}/g

/** The gaps of a text, each once, as they are written there. */
export const findPlaceholders = (html: string): string[] => [
  ...new Set(Array.from(html.matchAll(gap), ([, name]) => `{{${name}}}`)),
]

/** How a template keeps its gaps: those that everybody knows, and those of its own. */
export const placeholdersOf = (html: string): Placeholder[] =>
  findPlaceholders(html).map(
    (key) =>
      standardPlaceholders.find((one) => one.key === key) ?? {
        key,
        label: key.slice(2, -2),
        category: 'custom',
        description: 'Custom placeholder',
        required: false,
      },
  )

/** What a paper is about. */
export type GrantData = {
  employeeName: string
  employeeAddress: string
  shares: number
  exercisePrice: number
  vestingCliff: number
  vestingTotal: number
  grantDate: string
  entityName: string
  entityJurisdiction: string
}

const plain = (word: string) => word.replaceAll('_', ' ')

/** The terms of a grant as a paper has to hold them. */
export function buildGrantTermsInstruction(conditions?: GrantConditions): string | undefined {
  if (!conditions) return undefined
  const { acceleration_trigger: trigger, acceleration_percent = 100, leaver_good, leaver_bad } = conditions
  const months = conditions.post_termination_exercise_months
  const sentences = [
    trigger && trigger !== 'none'
      ? `Change-of-control acceleration: ${trigger}-trigger, ${acceleration_percent}% of unvested options accelerate.`
      : 'No change-of-control acceleration.',
    leaver_good && `Good-leaver treatment of unvested options: ${plain(leaver_good)}.`,
    leaver_bad && `Bad-leaver treatment of unvested options: ${plain(leaver_bad)}.`,
    months !== undefined && `Post-termination exercise window: ${months} months for vested options.`,
    conditions.early_exercise_allowed && 'Early exercise of unvested options is permitted.',
    conditions.election_83b_eligible && 'This grant is eligible for an 83(b) election (US).',
  ]
  return `Apply these specific terms exactly where relevant: ${sentences.filter(Boolean).join(' ')}`
}

/** What the three kinds of grants are called. */
const nouns: Record<string, string> = { option: 'options', rsu: 'restricted stock units', warrant: 'warrants' }

const keptVested = 'keeps what has vested and loses the rest'
const leaves: Record<string, string> = {
  forfeit: keptVested,
  vest_at_once: 'gets all of it at once',
  forfeit_with_vested: 'loses all that is not exercised',
}
const sales: Record<string, string> = {
  single: 'If the Company is sold',
  double: 'If the Company is sold and then lets the Holder go',
}

export type PaperTerms = {
  jurisdiction: string
  currency: string
  /** "option", "rsu" or "warrant". */
  grantType?: string
  vestingStart?: string
  /** Nobody has said what a share costs: then no paper says that it costs nothing. */
  isPriceOpen?: boolean
  conditions?: GrantConditions
}

const written = new Intl.NumberFormat('en', { maximumFractionDigits: 6 })

const priceOf = ({ exercisePrice }: GrantData, { currency, isPriceOpen }: PaperTerms) =>
  isPriceOpen ? '' : `${currency} ${written.format(exercisePrice)}`

function whatIsGranted(data: GrantData, terms: PaperTerms): string {
  const { shares } = data
  const { grantType = 'option' } = terms
  if (!shares) return ''
  const [count, noun] = [written.format(shares), nouns[grantType] ?? 'options']
  return grantType === 'rsu'
    ? `${count} ${noun}, each of which becomes one share when it vests`
    : `${noun} to buy ${count} shares at ${priceOf(data, terms) || '{{exercise_price}}'} each`
}

function vestingTerms({ vestingTotal, vestingCliff, grantDate }: GrantData, { vestingStart }: PaperTerms): string {
  const start = vestingStart || grantDate
  if (!vestingTotal || !start) return ''
  const cliff = vestingCliff ? ` Nothing vests before ${vestingCliff} months have passed.` : ''
  return `They vest in equal parts over ${vestingTotal} months from ${writeDay(start, 'en')} on.${cliff}`
}

/** The same as sentences of an agreement. */
function leaverTerms({ grantType, conditions }: PaperTerms): string {
  if (!conditions) return ''
  const { leaver_good = '', leaver_bad = '', post_termination_exercise_months: months = 3 } = conditions
  const { acceleration_trigger: trigger = '', acceleration_percent: percent = 100 } = conditions
  return [
    `A good leaver ${leaves[leaver_good] ?? keptVested}. A bad leaver ${leaves[leaver_bad] ?? keptVested}.`,
    grantType !== 'rsu' && `What is kept can be exercised for ${months} months after the last day of work.`,
    sales[trigger] && `${sales[trigger]}, ${percent}% of what has not vested vests at once.`,
  ]
    .filter(Boolean)
    .join(' ')
}

const exercise =
  'The Holder exercises what has vested by a written notice to the Company and pays the exercise price with it.'

/** Puts what is known into the gaps of a text. All others stay in sight. */
export function fillPaper(html: string, data: GrantData, terms: PaperTerms): string {
  const values: Record<string, string | undefined> = {
    company_name: data.entityName,
    company_jurisdiction: data.entityJurisdiction,
    holder: [data.employeeName, data.employeeAddress].filter(Boolean).join(', '),
    employee_name: data.employeeName,
    employee_address: data.employeeAddress,
    granted: whatIsGranted(data, terms),
    shares: data.shares ? written.format(data.shares) : '',
    exercise_price: priceOf(data, terms),
    grant_date: data.grantDate && writeDay(data.grantDate, 'en'),
    vesting_terms: vestingTerms(data, terms),
    exercise_terms: terms.grantType === 'rsu' ? 'The Holder pays nothing for the shares.' : exercise,
    leaver_terms: leaverTerms(terms),
    jurisdiction: terms.jurisdiction,
  }
  return html.replaceAll(gap, (found, name: string) => {
    const value = Object.hasOwn(values, name) ? values[name]?.trim() : undefined
    return value ? escapeMarkup(value) : found
  })
}

/** What each kind of paper says as long as a company has no text of its own. */
export const usualPapers: Record<string, string> = {
  esop_grant_agreement: `<h1>Grant agreement</h1>
<p>{{company_name}} (“the Company”) grants {{holder}} (“the Holder”) {{granted}}. The day of the grant is {{grant_date}}.</p>
<h2>1. Vesting</h2>
<p>{{vesting_terms}}</p>
<h2>2. Getting the shares</h2>
<p>{{exercise_terms}}</p>
<h2>3. Leaving the Company</h2>
<p>{{leaver_terms}}</p>
<h2>4. Transfer</h2>
<p>What is granted belongs to the Holder alone and cannot be transferred, except by inheritance.</p>
<h2>5. Law</h2>
<p>This agreement is governed by the law of {{jurisdiction}}.</p>`,
  board_resolution: `<h1>Resolution of the board</h1>
<p>The board of {{company_name}}, registered in {{company_jurisdiction}}, resolves:</p>
<ol>
<li>{{employee_name}} is granted {{granted}}, as of {{grant_date}}.</li>
<li>{{vesting_terms}}</li>
<li>The management signs the grant agreement and enters the grant in the register of shares.</li>
</ol>
<p>This resolution is governed by the law of {{jurisdiction}}.</p>`,
  exercise_notice: `<h1>Notice of exercise</h1>
<p>To {{company_name}}</p>
<p>I, {{holder}}, exercise options from my grant of {{grant_date}} and buy {{exercised_shares}} shares at {{exercise_price}} each.</p>
<p>I pay the exercise price with this notice, and ask the company to enter the shares in its register.</p>
<p>This notice is governed by the law of {{jurisdiction}}.</p>`,
}
