/*
 * Checks how a changed text is fitted into its box: the box grows first, then the letters become
 * smaller, and what still does not fit is named. Each test hands over the pages before and after a
 * change, and the difference between them tells which text to fit. Measuring is replaced by plain
 * arithmetic, so the expected sizes can be worked out by hand.
 */
import { expect, it, vi } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { fitChangedTexts } from './fitChangedTexts'

/** Letters half as wide as they are high, on lines of that height: no layout is needed. */
vi.mock('~/shared/drawing/elements/text/measureText', () => ({
  measureLine: () => 0,
  measureLines({ text = '', width = 0, fontSize = 16 }: CanvasElement) {
    // A box 100 wide with letters of size 20 takes 100 / 10 = 10 on a line.
    const most = Math.floor(width / (fontSize / 2))
    let [lines, used] = [1, 0]
    for (const word of text.split(' ')) {
      // A word too long for a line is not broken and adds no line; only the `width` below, taken
      // from the longest word, shows that it sticks out.
      if (used > 0 && used + 1 + word.length > most) [lines, used] = [lines + 1, 0]
      used += word.length + (used > 0 ? 1 : 0)
    }
    const longest = Math.max(...text.split(' ').map(({ length }) => length))
    return { height: lines * fontSize, width: (longest * fontSize) / 2, longest: (text.length * fontSize) / 2 }
  },
}))

const name = { id: 'name', type: 'text' as const, text: 'Scent', x: 50, y: 10, width: 100, height: 20, fontSize: 20 }
const price = { id: 'price', type: 'text' as const, text: 'NOK 265', x: 50, y: 55, width: 100, height: 20 }
const pageOf = (...elements: CanvasElement[]) => [{ id: 'page', name: 'Card', width: 200, height: 100, elements }]
const filled = (text: string, ...others: CanvasElement[]) => {
  const { pages, tooLong } = fitChangedTexts(pageOf(name, ...others), pageOf({ ...name, text }, ...others))
  const element = pages[0]?.elements.find(({ id }) => id === 'name')
  return { element, pages, tooLong: tooLong.map((one) => one.element.id) }
}

it('lets a box grow down to what lies below it, and makes letters smaller beyond that', () => {
  // "Cedar and" fills 9 of 10 places and "pine" wraps, so two lines make 40. The box ends at 50,
  // above the price at 55.
  expect(filled('Cedar and pine', price).element).toMatchObject({ height: 40, fontSize: 20 })
  // Three lines would need 60 and end at 70, past the price.
  const long = filled('Cedar and pine with rosemary', price)
  expect(long.element?.fontSize).toBeLessThan(20)
  expect(10 + (long.element?.height ?? 0)).toBeLessThanOrEqual(57)
  expect(long.tooLong).toEqual([])
  // The next, shorter words have their full size again.
  const [again] = fitChangedTexts(long.pages, pageOf({ ...long.element!, text: 'Pine' }, price)).pages
  // The element came in with its smaller letters, so 20 can only come from what the earlier
  // fitting left on it.
  expect(again?.elements[0]).toMatchObject({ fontSize: 20, fittedSize: undefined })
})

it('takes the room beside it before letters become smaller', () => {
  const left = { ...name, x: 10 }
  const next = { ...left, text: 'Cedar, pine and rosemary' }
  const fitted = (keepsWidth: boolean) =>
    fitChangedTexts(pageOf(left, price), pageOf(next, price), { keepsWidth }).pages[0]?.elements[0]
  // 180 leaves 10 on both sides of a page 200 wide. The text then takes two lines; at 100 it would
  // take three.
  expect(fitted(false)).toMatchObject({ width: 180, fontSize: 20 })
  expect(fitted(true)).toMatchObject({ width: 100 })
  expect(fitted(true)?.fontSize).toBeLessThan(20)
})

it('keeps words whole, and names what is too long in the smallest letters, too', () => {
  expect(filled('Rosemary oils').element).toMatchObject({ fontSize: 20 })
  // 13 letters are 97.5 wide at size 15, but 104 at 16.
  expect(filled('Sandalwoodoil').element).toMatchObject({ fontSize: 15, fittedSize: { from: 20, to: 15 } })
  // There is room beside it.
  expect(filled('Sandalwoodandrosemary').element).toMatchObject({ fontSize: 12, width: 130 })
  const endless = filled('Sandalwoodoilandrosemaryandthyme')
  // 32 letters need 192 even at size 12, more than the page has beside it, so the width stays as
  // it was.
  expect(endless.element).toMatchObject({ fontSize: 12, width: 100 })
  expect(endless.tooLong).toEqual(['name'])
})

it('moves the neighbours in a layout, and stays on the ground on which it lies', () => {
  const autoLayout = { layoutMode: 'VERTICAL' as const, itemSpacing: 0 }
  const list = {
    id: 'list',
    type: 'frame' as const,
    x: 0,
    y: 0,
    width: 100,
    height: 40,
    autoLayout,
    children: ['name', 'below'],
  }
  const below = { id: 'below', type: 'rectangle' as const, x: 0, y: 20, width: 100, height: 20, parentId: 'list' }
  const inList = { ...name, x: 0, y: 0, parentId: 'list' }
  const before = pageOf({ ...list, childSizing: { sizeModeY: 'HUG' as const } }, inList, below)
  const after = before.map((page) => ({
    ...page,
    elements: page.elements.map((one) => (one.id === 'name' ? { ...one, text: 'Cedar and pine' } : one)),
  }))
  const [page] = fitChangedTexts(before, after).pages
  // The text grows by 20, which pushes the rectangle from 20 to 40 and stretches the hugging frame
  // to 60.
  expect(page?.elements.map(({ y, height }) => [y, height])).toEqual([
    [0, 60],
    [0, 40],
    [40, 20],
  ])
  // The ground ends at 35 and the text begins at 10, so only 25 is left for two lines.
  const ground = { id: 'ground', type: 'rectangle' as const, x: 0, y: 0, width: 200, height: 35 }
  expect(filled('Cedar and pine', ground).element?.fontSize).toBeLessThan(20)
})
