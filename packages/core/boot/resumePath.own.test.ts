import { expect, it } from 'vitest'
import { keepResumePath, resolveResumePath } from './resumePath'

it('goes on where the person was, unless that leads back to the start again and again', () => {
  keepResumePath('/customers/deals?view=board', 1000)
  expect(resolveResumePath('/settings/team', 2000)).toBeUndefined()
  const answers = [1, 2, 3, 4, 5].map(() => resolveResumePath('/home', 2000))
  const place = '/customers/deals?view=board'
  expect(answers).toEqual([place, place, place, undefined, undefined])
})
