import { expect, it } from 'vitest'
import { crossRefText } from './crossReferences'
import { normalizeTableOfFiguresAttrs } from './figures'

it('parts a number from words that begin at once', () => {
  const target = { kind: 'caption', id: 'a', label: 'Figure', fieldText: 'Figure 2', pos: 5, page: 0 } as const
  const place = { fieldPos: 9, aboveWord: 'above', belowWord: 'below' }
  expect(crossRefText({ ...target, text: 'Kiln ' }, 'full', place)).toBe('Figure 2 Kiln')
  expect(crossRefText({ ...target, text: ' – Kiln' }, 'textOnly', place)).toBe('Kiln')
})

it('reads any leader but none as dots', () => {
  expect(normalizeTableOfFiguresAttrs({ leader: 'underline', title: 4 })).toMatchObject({ leader: 'dots', title: '' })
  expect(normalizeTableOfFiguresAttrs({ leader: 'none' })).toMatchObject({ leader: 'none' })
})
