import { expect, it } from 'vitest'
import { staffExplanation } from './staffSections'

it.each([
  ['/ops/member/onboarding/7', 'Your onboarding isn’t set up yet'],
  ['/ops/member/plans', "This area isn't set up yet"],
  ['/hr', "This area isn't set up yet"],
])('explains %s to people from elsewhere', (pathname, title) => {
  expect(staffExplanation(pathname).title.english).toBe(title)
})
