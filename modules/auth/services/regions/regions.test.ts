import type { Translate } from '~/packages/core/translations'
import { expect, it } from 'vitest'
import { defaultRegionForTimeZone, regionBucketLabel } from './regions'

it.each([
  ['America/Sao_Paulo', 'us-east'],
  ['Atlantic/Reykjavik', 'eu-central'],
  ['Antarctica/Troll', 'ap-southeast'],
  ['', 'us-east'],
])('keeps people of %s in %s', (zone, region) => {
  expect(defaultRegionForTimeZone(zone)).toBe(region)
})

it.each([
  ['ap-northeast', '🌏 APAC'],
  ['uk-south', '🇬🇧 UK'],
  ['us', '🌐 us'],
  ['moon-1', '🌐 moon-1'],
])('names %s', (region, name) => {
  const t = ((_key: string, english: string) => english) as Translate
  const { flag, short } = regionBucketLabel(region, t)
  expect(`${flag} ${short}`).toBe(name)
})
