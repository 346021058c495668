import { expect, it } from 'vitest'
import { letterIn } from '~/packages/core/languages/letterIn'
import { translations } from '~/packages/core/translations'
import { buildGrantTermsInstruction, findPlaceholders, placeholdersOf } from './papers'
import { fillPaper, usualPaper } from './usualPapers'

const grant = {
  employeeName: 'Elin <Berg>',
  employeeAddress: '',
  shares: 4800,
  exercisedShares: 1200,
  exercisePrice: 0.25,
  vestingCliff: 12,
  vestingTotal: 48,
  grantDate: '2026-01-15',
  entityName: 'Vik AS',
  entityJurisdiction: 'Norway',
}

it('says the terms of a grant in their order, and only those that are set', () => {
  expect(buildGrantTermsInstruction()).toBeUndefined()
  expect(buildGrantTermsInstruction({ early_exercise_allowed: true })).toBe(
    'Apply these specific terms exactly where relevant: No change-of-control acceleration. Early exercise of unvested options is permitted.',
  )
  expect(
    buildGrantTermsInstruction({
      acceleration_trigger: 'double',
      leaver_bad: 'forfeit_with_vested',
      post_termination_exercise_months: 0,
    }),
  ).toMatch(/double-trigger, 100% .* treatment of unvested options: forfeit with vested\. .* window: 0 months/)
})

it('fills a paper with what is known, as text, and leaves other gaps in sight', () => {
  const letter = letterIn('en')
  const conditions = { leaver_good: 'vest_at_once', acceleration_trigger: 'single' }
  const terms = { jurisdiction: 'Norway', currency: 'NOK', vestingStart: '2026-02-01', conditions }
  const agreement = usualPaper('esop_grant_agreement', letter)
  const paper = fillPaper(`${agreement}<p>{{ bank_account }}</p>`, grant, terms, letter).replaceAll('\u00a0', ' ')
  expect(paper).toContain('to Elin &lt;Berg&gt; (“the Holder”): options to buy 4,800 shares at NOK 0.25 each.')
  expect(paper).toContain('over 48 months, beginning on 1 February 2026. Nothing vests before 12 months have passed.')
  expect(paper).toContain(
    'as a good leaver, they get all of it at once. If the Holder leaves as a bad leaver, they keep',
  )
  expect(paper).toContain('If the Company is sold, 100% of what has not vested vests at once.')
  expect(findPlaceholders(paper)).toEqual(['{{bank_account}}'])
  const open = fillPaper(agreement, grant, { ...terms, isPriceOpen: true }, letter)
  expect(findPlaceholders(open)).toEqual(['{{exercise_price}}'])
  const units = fillPaper(agreement, grant, { ...terms, grantType: 'rsu' }, letter)
  expect(units).toContain('4,800 restricted stock units, each of which becomes one share when it vests')
  expect(units).not.toMatch(/option|exercise/)
  const notice = fillPaper(usualPaper('exercise_notice', letter), grant, terms, letter)
  expect(notice).toContain('Number of shares that I buy: 1,200.')
})

it('speaks the language of its reader, in sums, days and countries, too', () => {
  translations.addBundle('de', 'letters', {
    shares: {
      law: 'Geltendes Recht: {{jurisdiction}}',
      options_other: 'Optionen auf {{number}} Aktien zu je {{price}}',
    },
  })
  const letter = letterIn('de')
  const terms = { jurisdiction: 'Norway', currency: 'NOK' }
  const paper = fillPaper(usualPaper('board_resolution', letter), grant, terms, letter).replaceAll('\u00a0', ' ')
  expect(paper).toContain('Optionen auf 4.800 Aktien zu je 0,25 NOK')
  expect(paper).toContain('15. Januar 2026')
  expect(paper).toContain('Geltendes Recht: Norwegen')
  expect(fillPaper('{{jurisdiction}}', grant, { ...terms, jurisdiction: 'Delaware' }, letter)).toBe('Delaware')
})

it('begins each paragraph on the right for who reads from there, whatever name it begins with', () => {
  const terms = { jurisdiction: 'Norway', currency: 'NOK' }
  const paper = fillPaper('<p class="a">{{company_name}} מקצה</p><p>Oslo, Norway</p>', grant, terms, letterIn('he'))
  expect(paper).toMatch(/^<p class="a">\u200f.*<p>Oslo/)
})

it('keeps the gaps of a template, also those of its own', () => {
  expect(placeholdersOf('<p>{{ shares }} {{bank_account}} {{shares}}</p>')).toMatchObject([
    { key: '{{shares}}', category: 'grant' },
    { key: '{{bank_account}}', label: 'bank_account', category: 'custom', required: false },
  ])
})
