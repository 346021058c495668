/*
 * Checks the plain functions behind the ads pages: money, periods, sign-ins and health, sums,
 * reports, exports, and the filling of forms. Nothing is rendered or fetched; the inputs are small
 * literals, and times are passed in as fixed values so that results do not depend on the day of
 * the run. Only the language is shared state, and the test that changes it sets it back.
 */
import { expect, it } from 'vitest'
import { adHealthOf, adMetrics, adTokenStatus, dayText, formatAdMoney, resolveAdDateRange, timeBefore } from './ads'
import { translations } from '~/packages/core/translations'
import { sumsByCurrency } from './adSums'
import { diagnosticsReport } from './accounts/diagnosticsReport'
import { emptyAdForm, newAdText, payingAccount } from './campaign/adForm'
import { withCopy, withTextsOf } from './optimizer/adCopy'
import { recommendationTypeLabel } from './recommendations/recommendationTypes'
import { applyTargetSet } from './targeting/targetSets'
import type { AdAccount } from './adsData'
import { exportAdCampaignsCsv } from './useAdCsv'

// Compact begins at 1000, so 999 is written in full. Hiding cents begins at 100: 99.5 keeps them,
// 150.4 becomes 150. A sign longer than one character, such as kr, is parted from the amount by a
// non-breaking space, and the yen has no decimals.
it.each([
  [1_234_567, { compact: true }, '$1.2M'],
  [999, { compact: true }, '$999.00'],
  [99.5, { showCents: false }, '$99.50'],
  [150.4, { showCents: false }, '$150'],
  [-3, {}, '$-3.00'],
  [12, { currency: 'EUR' }, '€12.00'],
  [12, { currency: 'NOK' }, 'kr\u00A012.00'],
  [1200, { currency: 'JPY' }, '¥1,200'],
])('writes %s with the sign of its currency', (amount, look, text) => {
  expect(formatAdMoney(amount, look)).toBe(text)
})

// The first two labels are not the words of their type, CALL_ASSET is merely written in title
// case, and an empty type still gets a general name.
it.each([
  ['KEYWORD_MATCH_TYPE', 'Keyword Suggestion'],
  ['TARGET_CPA_OPT_IN', 'Target CPA Optimization'],
  ['CALL_ASSET', 'Call Asset'],
  ['', 'Recommendation'],
])('names what Google suggests as "%s"', (type, label) => expect(recommendationTypeLabel(type)).toBe(label))

it('writes money as other languages do', () => {
  translations.changeLanguage('nb')
  // Intl puts special spaces between the thousands and before the sign; they are made plain here
  // to compare the text.
  expect(formatAdMoney(1234.5, { currency: 'EUR' }).replace(/\s/g, ' ')).toBe('1 234,50 €')
  translations.changeLanguage('en')
})

/**
 * Months count from 0, so 4 is May. Both dates are in local time, as resolveAdDateRange and
 * dayText read local days.
 */
const wednesday = new Date(2026, 4, 13, 15)
const monday = new Date(2026, 4, 11, 9)
// Seven days include today, so last7 goes back six, from the 13th to the 7th. On a Monday,
// lastWeek is the full week before. The last of April comes from day 0 of May, and an unknown
// period falls back to 30 days.
it.each([
  ['last7', wednesday, '2026-05-07', '2026-05-13'],
  ['lastWeek', monday, '2026-05-04', '2026-05-10'],
  ['lastMonth', monday, '2026-04-01', '2026-04-30'],
  ['unknown', wednesday, '2026-04-14', '2026-05-13'],
])('knows from when to when "%s" lasts', (period, now, from, to) => {
  const range = resolveAdDateRange(period, now)
  expect([dayText(range.from), dayText(range.to)]).toEqual([from, to])
})

it('compares a period with as many days before it', () => {
  // From the 7th to the 13th is seven days with both ends counted, so both ends move back by
  // seven.
  const { from, to } = timeBefore(resolveAdDateRange('last7', wednesday))
  expect([dayText(from), dayText(to)]).toEqual(['2026-04-30', '2026-05-06'])
})

const now = Date.parse('2026-05-14T12:00:00Z')
const inHours = (hours: number) => ({ token_expires_at: new Date(now + hours * 3_600_000).toISOString() })
// Hours are rounded up to days: 72 give 3, within the seven days that warn, while 30 give 2.
// Google renews its own, so it does not warn, and below 24 hours it names no days.
it.each([
  ['meta', 72, { status: 'warning', days: 3 }],
  ['meta', 24 * 20, { status: 'valid', days: 20 }],
  ['google', 30, { status: 'valid', days: 2 }],
  ['google', 10, { status: 'valid' }],
  ['linkedin', -2, { status: 'expired' }],
] as const)('says how long the sign-in at %s holds with %s hours left', (platform, hours, status) => {
  expect(adTokenStatus(inHours(hours), platform, now)).toEqual(status)
})

it('asks for attention when a sign-in is over, a sync failed, or the last one is old', () => {
  // A healthy account, synced an hour ago; each case below changes one field of it.
  const fine = {
    token_expires_at: null,
    sync_problem: null,
    syncing_since: null,
    last_synced_at: new Date(now - 3_600_000).toISOString(),
  }
  expect(adHealthOf(fine, now)).toBe('healthy')
  expect(adHealthOf({ ...fine, last_synced_at: null }, now)).toBe('never_synced')
  // The last of these is 84 hours before now, beyond the limit of 48.
  for (const trouble of [inHours(-1), { sync_problem: 'Closed' }, { last_synced_at: '2026-05-11T00:00:00Z' }]) {
    expect(adHealthOf({ ...fine, ...trouble }, now)).toBe('needs_attention')
  }
})

it('never adds two currencies', () => {
  const total = { conversions: 10, clicks: 5 }
  const sums = sumsByCurrency([
    { ...total, currency: 'EUR', spend: 20 },
    { ...total, currency: 'NOK', spend: 300 },
    { ...total, currency: 'EUR', spend: 30 },
  ])
  // EUR 20 and 30 make 50 over 20 conversions, so 2.5 each; NOK 300 over 10 makes 30. EUR stands
  // first for its conversions, though its amount is smaller.
  expect(sums).toEqual({
    spend: [
      { currency: 'EUR', amount: 50 },
      { currency: 'NOK', amount: 300 },
    ],
    costOfEach: [
      { currency: 'EUR', amount: 2.5 },
      { currency: 'NOK', amount: 30 },
    ],
    conversions: 30,
    clicks: 15,
  })
})

it('lets no other account pay where the chosen one is gone', () => {
  // The cast allows an account with just the fields this test needs.
  const account = (account_id: string, is_default: boolean) =>
    ({ account_id, is_default, platform: 'meta' }) as AdAccount
  const accounts = [account('1', false), account('2', true)]
  // With no choice made the default pays, though it is second in the list. A chosen id that is not
  // found gives undefined instead of that default, and so does a network without accounts.
  expect(payingAccount({ ...emptyAdForm(), account: '' }, accounts)?.account_id).toBe('2')
  expect(payingAccount({ ...emptyAdForm(), account: '7' }, accounts)).toBeUndefined()
  expect(payingAccount({ ...emptyAdForm(), platform: 'tiktok' }, accounts)).toBeUndefined()
})

it('writes each campaign as one well-formed line', () => {
  const ad = {
    name: 'The "blue" one',
    platform: 'meta',
    network_account_id: '7',
    status: 'paused',
    budget_amount: 12.5,
    budget_type: 'daily',
  }
  // Quotes inside a value are doubled, the header stays unquoted, and no line break follows the
  // last line.
  expect(exportAdCampaignsCsv(['Name', 'Platform'], [ad, ad], [ad])).toBe(
    'Name,Platform\n"The ""blue"" one","meta","7","paused","12.5","daily"',
  )
})

it('leaves a line for each thing that a probe does not tell', () => {
  const report = diagnosticsReport('tiktok', {
    request_id: 'tt-1',
    timestamp: 'now',
    advertiser_id: '7',
    summary: {
      total_probes: 1,
      successful_probes: 1,
      failed_probes: 0,
      primary_error_pattern: null,
      recommendation: 'Fine',
    },
    probes: [
      { success: true, probe_name: 'a', probe_description: 'b', http_status: 200, endpoint: 'c' },
      { success: false, probe_name: 'd', probe_description: 'e', http_status: 401, endpoint: 'f', error_code: 'OVER' },
    ],
  })
  // Five line breaks make four empty lines: three for the missing error fields of the first probe,
  // and one that opens the next.
  expect(report).toContain('- TikTok Code: N/A\n- Endpoint: c\n\n\n\n\n[FAIL] d')
  // Without the m flag, $ matches only the end of the whole text, so this shows that the empty
  // lines after the last error code are trimmed.
  expect(report).toMatch(/- Error Code: OVER$/)
})

it('gives ads the next of the texts that AI wrote, and takes them back', () => {
  const ads = Array.from({ length: 5 }, () => ({ ...newAdText(), headline: 'Mugs', description: 'By hand' }))
  const copy = { headlines: ['Plates', 'Bowls'], descriptions: [], call_to_actions: ['Shop Now'] }
  // Two headlines go round five ads in turn. An empty list of descriptions leaves those written by
  // hand.
  const written = withCopy(ads, copy)
  expect(written.map(({ headline }) => headline)).toEqual(['Plates', 'Bowls', 'Plates', 'Bowls', 'Plates'])
  expect(written[1]).toMatchObject({ description: 'By hand', call_to_action: 'Shop Now' })
  // What was changed meanwhile stays, beside the texts.
  expect(withTextsOf([{ ...written[0]!, link_url: 'halden.example' }], ads)).toEqual([
    { ...ads[0], link_url: 'halden.example' },
  ])
  // toBe asks for the very same array: without headlines nothing is applied, not even the call to
  // action.
  expect(withCopy(ads, { ...copy, headlines: [] })).toBe(ads)
})

it('fills from a target set what it holds for the network', () => {
  const set = {
    platform_applicability: { meta: true },
    geo: { included: ['SE'] },
    genders: ['male'],
    google_targeting: {},
    meta_targeting: { interests: ['Pottery (craft)'] },
    linkedin_targeting: {},
    tiktok_targeting: { interests: [] },
  }
  // Holds values that the set does not name, to show that they survive.
  const before = { ...emptyAdForm().targeting, interests: ['Cooking'], age_min: 30 }
  const filled = { ...before, locations: ['SE'], genders: ['male'] }
  // The empty TikTok interests leave 'Cooking' in place, while those for Meta replace it.
  expect(applyTargetSet(before, set, 'tiktok')).toEqual(filled)
  expect(applyTargetSet(before, set, 'meta')).toEqual({ ...filled, interests: ['Pottery (craft)'] })
  // Empty places and genders count as nothing to fill in, so they clear nothing.
  expect(applyTargetSet(before, { ...set, geo: {}, genders: [] }, 'google')).toEqual(before)
})

it('works out what clicks and views cost, also where a network tells only one of them', () => {
  expect(adMetrics({ impressions: 4000, clicks: 80, spend: 20 })).toEqual({ ctr: 2, cpc: 0.25, cpm: 5 })
  // Without views, the two figures divided by views are 0 instead of NaN or Infinity, while the
  // price of a click is still 2 / 4 = 0.5.
  expect(adMetrics({ impressions: 0, clicks: 4, spend: 2 })).toEqual({ ctr: 0, cpc: 0.5, cpm: 0 })
})
