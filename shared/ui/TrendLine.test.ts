import { expect, it } from 'vitest'
import { trendPath } from './TrendLine'

it.each([
  [[5], 'M0.0 19.0'],
  [[5, 5, 5], 'M0.0 19.0 L30.0 19.0 L60.0 19.0'],
  [[0, 10, 5], 'M0.0 19.0 L30.0 1.0 L60.0 10.0'],
])('draws %j within the picture', (data, path) => {
  expect(trendPath(data, 60, 20)).toBe(path)
})
