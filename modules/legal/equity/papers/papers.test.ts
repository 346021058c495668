import { expect, it } from 'vitest'
import { buildGrantTermsInstruction, fillPaper, findPlaceholders, placeholdersOf, usualPapers } from './papers'

const grant = {
  employeeName: 'Elin <Berg>',
  employeeAddress: '',
  shares: 4800,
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
  const conditions = { leaver_good: 'vest_at_once', acceleration_trigger: 'single' }
  const terms = { jurisdiction: 'Norway', currency: 'NOK', vestingStart: '2026-02-01', conditions }
  const agreement = usualPapers.esop_grant_agreement ?? ''
  const paper = fillPaper(`${agreement}<p>{{bank_account}}</p>`, grant, terms)
  expect(paper).toContain('grants Elin &lt;Berg&gt; (“the Holder”) options to buy 4,800 shares at NOK 0.25 each.')
  expect(paper).toMatch(/over 48 months from Feb\w* 1, 2026 on\. Nothing vests before 12 months have passed\./)
  expect(paper).toContain('A good leaver gets all of it at once')
  expect(paper).toContain('If the Company is sold, 100% of what has not vested vests at once.')
  expect(findPlaceholders(paper)).toEqual(['{{bank_account}}'])
  const open = fillPaper(agreement, grant, { ...terms, isPriceOpen: true })
  expect(findPlaceholders(open)).toEqual(['{{exercise_price}}'])
  const units = fillPaper(agreement, grant, { ...terms, grantType: 'rsu' })
  expect(units).toContain('4,800 restricted stock units, each of which becomes one share when it vests')
  expect(units).not.toMatch(/option|exercise/)
})

it('keeps the gaps of a template, also those of its own', () => {
  expect(placeholdersOf('<p>{{ shares }} {{bank_account}} {{shares}}</p>')).toMatchObject([
    { key: '{{shares}}', category: 'grant' },
    { key: '{{bank_account}}', label: 'bank_account', category: 'custom', required: false },
  ])
})
