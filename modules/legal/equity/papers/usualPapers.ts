import { inCoins } from '~/packages/core/coins'
import { countryCode, countryName } from '~/packages/core/countries'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { directionOf } from '~/packages/core/languages/directionOf'
import { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'
import type { Letter } from '~/packages/core/languages/letterIn'
import { gap, type GrantData, type PaperTerms } from './papers'

const numberIn = ({ tag }: Letter, value: number, how: Intl.NumberFormatOptions = {}) =>
  value.toLocaleString(tag, { maximumFractionDigits: 6, ...how })

/** With all its digits, and the code of its currency: dollars are many. */
const priceOf = ({ exercisePrice }: GrantData, { currency, isPriceOpen }: PaperTerms, letter: Letter) =>
  isPriceOpen
    ? ''
    : numberIn(letter, exercisePrice, {
        ...inCoins(currency),
        currencyDisplay: 'code',
        maximumFractionDigits: 6,
      })

function whatIsGranted(data: GrantData, terms: PaperTerms, letter: Letter): string {
  const { shares: count } = data
  if (!count) return ''
  const { t } = letter
  const number = numberIn(letter, count)
  if (terms.grantType === 'rsu')
    return t('letters:shares.units', {
      count,
      number,
      defaultValue_one: '{{number}} restricted stock unit, which becomes one share when it vests',
      defaultValue_other: '{{number}} restricted stock units, each of which becomes one share when it vests',
    })
  const price = priceOf(data, terms, letter) || '{{exercise_price}}'
  return terms.grantType === 'warrant'
    ? t('letters:shares.warrants', {
        count,
        number,
        price,
        defaultValue_one: 'a warrant to buy {{number}} share at {{price}}',
        defaultValue_other: 'warrants to buy {{number}} shares at {{price}} each',
      })
    : t('letters:shares.options', {
        count,
        number,
        price,
        defaultValue_one: 'an option to buy {{number}} share at {{price}}',
        defaultValue_other: 'options to buy {{number}} shares at {{price}} each',
      })
}

function vestingTerms(data: GrantData, { vestingStart }: PaperTerms, { t, day }: Letter): string {
  const { vestingTotal, vestingCliff, grantDate } = data
  const start = vestingStart || grantDate
  if (!vestingTotal || !start) return ''
  const whole = t('letters:shares.vesting', {
    count: vestingTotal,
    day: day(start),
    defaultValue_one: 'Vesting takes place in equal parts over {{count}} month, beginning on {{day}}.',
    defaultValue_other: 'Vesting takes place in equal parts over {{count}} months, beginning on {{day}}.',
  })
  const cliff =
    vestingCliff > 0 &&
    t('letters:shares.cliff', {
      count: vestingCliff,
      defaultValue_one: 'Nothing vests before {{count}} month has passed.',
      defaultValue_other: 'Nothing vests before {{count}} months have passed.',
    })
  return [whole, cliff].filter(Boolean).join(' ')
}

/** As they can be chosen for a grant. */
const goodLeaver = ({ t }: Letter, outcome?: string) =>
  outcome === 'vest_at_once'
    ? t('letters:shares.goodAll', 'If the Holder leaves as a good leaver, they get all of it at once.')
    : t('letters:shares.good', 'If the Holder leaves as a good leaver, they keep what has vested and lose the rest.')

const badLeaver = ({ t }: Letter, outcome?: string) =>
  outcome === 'forfeit_with_vested'
    ? t('letters:shares.badNone', 'If the Holder leaves as a bad leaver, they lose all that has not been exercised.')
    : t('letters:shares.bad', 'If the Holder leaves as a bad leaver, they keep what has vested and lose the rest.')

function saleTerms(trigger: string | undefined, percent: number, letter: Letter): string {
  const { t } = letter
  const share = numberIn(letter, percent / 100, { style: 'percent' })
  if (trigger === 'single')
    return t('letters:shares.sale', 'If the Company is sold, {{share}} of what has not vested vests at once.', {
      share,
    })
  return trigger === 'double'
    ? t(
        'letters:shares.saleAndDismissal',
        'If the Company is sold and then dismisses the Holder, {{share}} of what has not vested vests at once.',
        { share },
      )
    : ''
}

function leaverTerms({ grantType, conditions }: PaperTerms, letter: Letter): string {
  if (!conditions) return ''
  const { leaver_good, leaver_bad, post_termination_exercise_months: count = 3 } = conditions
  const { acceleration_trigger, acceleration_percent = 100 } = conditions
  return [
    goodLeaver(letter, leaver_good),
    badLeaver(letter, leaver_bad),
    grantType !== 'rsu' &&
      letter.t('letters:shares.afterwards', {
        count,
        defaultValue_one: 'What is kept can be exercised for {{count}} month after the last day of work.',
        defaultValue_other: 'What is kept can be exercised for {{count}} months after the last day of work.',
      }),
    saleTerms(acceleration_trigger, acceleration_percent, letter),
  ]
    .filter(Boolean)
    .join(' ')
}

const exerciseTerms = ({ grantType }: PaperTerms, { t }: Letter) =>
  grantType === 'rsu'
    ? t('letters:shares.free', 'The Holder pays nothing for the shares.')
    : t(
        'letters:shares.exercise',
        'The Holder exercises what has vested by a written notice to the Company and pays the exercise price with it.',
      )

/** Companies keep their country by its English name; what else is typed, such as a state, stays. */
function placeIn({ language }: Letter, place: string): string {
  const code = countryCode(place)
  return code && [code, countryName(code)].includes(place) ? countryName(code, language) : place
}

const beginningFromRight = /<(?:p|li|h\d)(?: [^>]*)?>(?=[^<]*[\p{Script=Hebrew}\p{Script=Arabic}])/gu

/** Puts what is known into the gaps of a text, in its language. All others stay in sight. */
export function fillPaper(html: string, data: GrantData, terms: PaperTerms, letter: Letter): string {
  const values = {
    company_name: data.entityName,
    company_jurisdiction: placeIn(letter, data.entityJurisdiction),
    holder: [data.employeeName, data.employeeAddress].filter(Boolean).join(', '),
    employee_name: data.employeeName,
    employee_address: data.employeeAddress,
    granted: whatIsGranted(data, terms, letter),
    shares: data.shares ? numberIn(letter, data.shares) : '',
    exercised_shares: data.exercisedShares ? numberIn(letter, data.exercisedShares) : '',
    exercise_price: priceOf(data, terms, letter),
    grant_date: data.grantDate && letter.day(data.grantDate),
    vesting_terms: vestingTerms(data, terms, letter),
    exercise_terms: exerciseTerms(terms, letter),
    leaver_terms: leaverTerms(terms, letter),
    jurisdiction: placeIn(letter, terms.jurisdiction),
  }
  const known = Object.entries(values).flatMap(([name, value]) =>
    value.trim() ? [[name, escapeMarkup(value.trim())]] : [],
  )
  const filled = fillPlaceholders(html.replaceAll(gap, '{{$1}}'), Object.fromEntries(known))
  // A paragraph runs as its first letter does, which often belongs to a name in Latin letters.
  return directionOf(letter.language) === 'rtl' ? filled.replaceAll(beginningFromRight, '$&\u200f') : filled
}

const agreement = ({ t }: Letter) => `<h1>${t('letters:shares.agreement', 'Grant agreement')}</h1>
<p>${t('letters:shares.grants', '{{company_name}} (“the Company”) grants the following to {{holder}} (“the Holder”): {{granted}}. Date of the grant: {{grant_date}}.')}</p>
<h2>1. ${t('letters:shares.vestingTitle', 'Vesting')}</h2>
<p>{{vesting_terms}}</p>
<h2>2. ${t('letters:shares.exerciseTitle', 'Getting the shares')}</h2>
<p>{{exercise_terms}}</p>
<h2>3. ${t('letters:shares.leaversTitle', 'Leaving the Company')}</h2>
<p>{{leaver_terms}}</p>
<h2>4. ${t('letters:shares.transferTitle', 'Transfer')}</h2>
<p>${t('letters:shares.transfer', 'What is granted belongs to the Holder alone and cannot be transferred, except by inheritance.')}</p>
<h2>5. ${t('letters:shares.lawTitle', 'Governing law')}</h2>
<p>{{jurisdiction}}</p>`

const resolution = ({ t }: Letter) => `<h1>${t('letters:shares.resolution', 'Resolution of the board')}</h1>
<p>${t('letters:shares.resolves', 'The board of {{company_name}} (registered in: {{company_jurisdiction}}) resolves:')}</p>
<ol>
<li>${t('letters:shares.resolved', 'As of {{grant_date}}, {{employee_name}} is granted the following: {{granted}}.')}</li>
<li>{{vesting_terms}}</li>
<li>${t('letters:shares.registers', 'The management signs the grant agreement and enters the grant in the register of shares.')}</li>
</ol>
<p>${t('letters:shares.law', 'Governing law: {{jurisdiction}}')}</p>`

const notice = ({ t }: Letter) => `<h1>${t('letters:shares.notice', 'Notice of exercise')}</h1>
<p>${t('letters:shares.to', 'To: {{company_name}}')}</p>
<p>${t('letters:shares.exercises', 'I, {{holder}}, exercise options that I was granted on {{grant_date}}. Number of shares that I buy: {{exercised_shares}}. Price of each share: {{exercise_price}}.')}</p>
<p>${t('letters:shares.pays', 'I pay the exercise price with this notice, and ask the Company to enter the shares in its register.')}</p>
<p>${t('letters:shares.law', 'Governing law: {{jurisdiction}}')}</p>`

const usual: Record<string, (letter: Letter) => string> = {
  esop_grant_agreement: agreement,
  board_resolution: resolution,
  exercise_notice: notice,
}

/** What each kind of paper says as long as a company has no text of its own. */
export const usualPaper = (documentType: string, letter: Letter): string => usual[documentType]?.(letter) ?? ''
