import { expect, it } from 'vitest'
import { judgeResults } from './judgeResults'

const usual = { impressions: 100_000, clicks: 2000, spend: 1000, conversions: 50 }
const none = { impressions: 0, clicks: 0, spend: 0, conversions: 0 }

it.each([
  ['nothing, where it does as others do', { impressions: 10_000, clicks: 210, spend: 100, conversions: 5 }, usual, []],
  [
    'few clicks that cost much, and no sale',
    { impressions: 10_000, clicks: 50, spend: 100, conversions: 0 },
    none,
    ['clicks bad', 'price bad', 'conversions bad'],
  ],
  [
    'many sales, and fewer clicks than before',
    { impressions: 10_000, clicks: 200, spend: 100, conversions: 10 },
    { impressions: 10_000, clicks: 400, spend: 100, conversions: 5 },
    ['conversions good', 'tired bad'],
  ],
])('finds %s', (_, own, before, found) => {
  const findings = judgeResults(own, before, usual)
  expect(findings?.map(({ about, isGood }) => `${about} ${isGood ? 'good' : 'bad'}`)).toEqual(found)
})

it('judges nothing by few figures, nor a campaign that stands alone', () => {
  expect(judgeResults({ ...none, impressions: 400, clicks: 1 }, none, usual)).toBeUndefined()
  expect(judgeResults(usual, none, none)).toBeUndefined()
})
