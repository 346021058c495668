/*
 * Follows one list through withRight: a wider right is taken, given back, and then the part left
 * over is taken as well.
 */
import { expect, it } from 'vitest'
import { withRight } from './rights'

it('leaves the right to look to whom the right to change is taken', () => {
  const looking = withRight(['workspaces', 'people'], 'workspaces', false)
  expect(looking).toEqual(['people', 'workspaces.view'])
  expect(withRight(looking, 'workspaces', true)).toEqual(['people', 'workspaces'])
  expect(withRight(looking, 'workspaces.view', false)).toEqual(['people'])
})
