import { expect, it } from 'vitest'
import { emptyProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import { getPlatformConsoleUrl, getProgramFixAction, isBegun, placeOfField, withWebsite } from './programs'

it.each([
  ['google', '7', '123-456-7890', 'ads.google.com/aw/campaigns?ocid=1234567890&campaignId=7'],
  ['meta', '7', '12', 'adsmanager.facebook.com/adsmanager/manage/campaigns?act=12&campaign_ids=%5B7%5D'],
  ['linkedin', '7', '12', 'www.linkedin.com/campaignmanager/accounts/12/campaigns/7'],
  ['linkedin', '7', null, 'www.linkedin.com/campaignmanager/accounts'],
  ['tiktok', '7', null, 'ads.tiktok.com/i18n/perf/campaign'],
])('leads to the console of %s', (platform, campaign, account, address) => {
  expect(getPlatformConsoleUrl(platform, campaign, account)).toBe(`https://${address}`)
  expect(getPlatformConsoleUrl(platform, null, account)).toBeUndefined()
})

it('knows where each problem is put right', () => {
  expect(getProgramFixAction('connection_linkedin')).toEqual({
    label: 'Reconnect Linkedin',
    route: '/marketing?tab=advertise&adtab=platforms',
  })
  expect(getProgramFixAction('compilation_google')).toMatchObject({ label: 'Review in Builder', useBuilder: true })
  expect(getProgramFixAction('weather')).toBeUndefined()
  const fields = ['brand.websiteUrl', 'guardrails.maxDailySpend', 'adSets.targeting.geo_locations', 'ads.creative']
  expect(fields.map((field) => placeOfField(field).step)).toEqual(['brand', 'budget', 'audience', 'texts'])
})

it('leads ads to the website until somebody names another page', () => {
  const first = emptyProgramSpec('MXN')
  const typed = { ...first, ...withWebsite(first, 'https://halden.exampel') }
  expect(isBegun('texts', typed, [])).toBe(false)
  const corrected = { ...typed, ...withWebsite(typed, 'https://halden.example') }
  expect(corrected.creative.landingPages).toEqual([{ url: 'https://halden.example', utmParams: {} }])
  const shop = [{ url: 'https://halden.example/shop' }]
  const chosen = { ...corrected, creative: { ...corrected.creative, landingPages: shop } }
  expect(withWebsite(chosen, 'https://other.example').creative.landingPages).toBe(shop)
  expect(isBegun('texts', chosen, [])).toBe(true)
})
