import { expect, it } from 'vitest'
import { computeAiSavings, type SavingsRow, savingsSettingsFromRow, writeSavingsReport } from './savings'

it('reckons what AI saves, the dearest first, and tells it in a report', () => {
  const cost = savingsSettingsFromRow({
    hourly_rate_cents: 6000,
    management_tax_pct: 0.125,
    feature_minutes: { 'say "hi"': 4, 'write-reply': 'long' },
  })
  const uses = [
    { feature: 'write-reply', total_actions: 6, month_actions: 3 },
    { feature: 'say "hi"', total_actions: 30, month_actions: 0 },
  ]
  const savings = computeAiSavings(uses, cost, (feature) => feature)
  expect(savings).toMatchObject({
    totalActions: 36,
    monthActions: 3,
    minutesSaved: 150,
    monthMinutesSaved: 15,
    moneySavedCents: 20_625,
  })
  expect(writeSavingsReport(cost, savings, new Date('2026-05-14T08:00:00Z'))).toBe(`AI Hub — Savings Report
Generated,2026-05-14T08:00:00.000Z

Blended human rate (per hour),60.00
Integration tax,15%
Subscription tax,5%
Management overhead,13%
Risk premium,5%
Effective human cost (per hour),82.50

Feature,Actions,Minutes per action,Hours saved,Money saved
"say ""hi""",30,4,2.0,165.00
"write-reply",6,5,0.5,41.25

Total,36,,2.5,206.25`)
})

it.each<[Partial<SavingsRow> | undefined, own: string, rate: number, currency: string]>([
  [undefined, 'NOK', 50_000, 'NOK'],
  // An hour for 45 yen would tell nobody anything.
  [undefined, 'JPY', 4500, 'EUR'],
  [{ hourly_rate_cents: 5200 }, 'JPY', 5200, 'JPY'],
  [{ hourly_rate_cents: 5200, currency: 'GBP' }, 'NOK', 5200, 'GBP'],
])('begins with what an hour usually costs in the currency of the workspace: %j, %s', (row, own, rate, currency) => {
  expect(savingsSettingsFromRow(row, own)).toMatchObject({ hourlyRateCents: rate, currency })
})
