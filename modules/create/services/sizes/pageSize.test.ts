import { expect, it } from 'vitest'
import { beginWithSize, inUnit, isPossibleSize, isSameSize, type PageSize, writeSize } from './pageSize'

const letter: PageSize = { width: 8.5, height: 11, unit: 'in' }
const flyer: PageSize = { width: 148, height: 210, unit: 'mm' }

it('shows the same page in every unit, and rounds only pixels', () => {
  expect(inUnit(letter, 'px')).toEqual({ width: 816, height: 1056, unit: 'px' })
  expect(inUnit(inUnit(flyer, 'in'), 'mm')).toMatchObject({
    width: expect.closeTo(148, 2),
    height: expect.closeTo(210, 2),
  })
  expect(writeSize(letter, 'en')).toBe('8.5 × 11 in')
  expect(isSameSize(letter, inUnit(letter, 'mm'))).toBe(false)
})

it('begins an editor with the size as it was chosen, and refuses pages that nobody could draw', () => {
  expect(beginWithSize('/create/editor?mode=blank&preset=social', flyer)).toBe(
    '/create/editor?mode=blank&w=148&h=210&unit=mm',
  )
  const possible = [flyer, { ...flyer, width: 0 }, { ...flyer, width: 9000 }].map(isPossibleSize)
  expect(possible).toEqual([true, false, false])
})
