import { expect, it } from 'vitest'
import { readRowFilter } from './rowFilter'

it.each([
  ['rank=in.(1,2)', { rank: 2 }, true],
  ['rank=in.(1,2)', { rank: 3 }, false],
  ['name=in.(Kari,"Dahl, Henrik")', { name: 'Dahl, Henrik' }, true],
  ['name=in.(1,2)', { name: '1' }, true],
  ['is_open=in.(true)', { is_open: true }, true],
  ['rank=in.(0)', { rank: null }, false],
])('finds the rows of %s', (text, row, isMeant) => {
  expect(readRowFilter(text)?.(row)).toBe(isMeant)
})

it('looks for thousands of rows among thousands of values at once', () => {
  const fits = readRowFilter(`id=in.(${Array.from({ length: 2000 }, (_, index) => index).join()})`)!
  const start = performance.now()
  const found = Array.from({ length: 30_000 }, () => fits({ id: 'none' }))
  expect(performance.now() - start).toBeLessThan(1000)
  expect(found).not.toContain(true)
})
