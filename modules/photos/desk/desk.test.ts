/*
 * Checks that selections keep within the photo and can be chosen again, and that packing a mask
 * and unpacking it gives the same bytes back.
 */
import { expect, it } from 'vitest'
import { Selections } from './Selections'
import { packMask, unpackMask } from './packedMask'

function open(width: number, height: number) {
  const selections = new Selections()
  selections.open(width, height)
  return selections
}
const box = (x: number, y: number, width: number, height: number) => ({ x, y, width, height })

it('shrinks what is all of the photo from its border, and goes back to what was selected before', () => {
  const selections = open(60, 40)
  const all = selections.select({ by: 'all' })
  expect(selections.select({ by: 'shrink', size: 5 })?.bounds).toEqual(box(5, 5, 50, 30))
  // What only touches the border has no edge there.
  selections.select({ by: 'rectangle', box: box(0, 0, 30, 40), mode: 'new', feather: 0 })
  // The shape touches the photo's border on three sides, so only its right edge moves, from 30 to
  // 25.
  expect(selections.select({ by: 'shrink', size: 5 })?.bounds).toEqual(box(0, 0, 25, 40))
  // The first selection is still found by its id, although others were made since.
  selections.choose(all?.id)
  expect(selections.now.bounds).toEqual(box(0, 0, 60, 40))
  // A shape beside the photo selects nothing, and leaves nothing that tools would keep to.
  const outside = { by: 'ellipse', box: box(100, 100, 20, 20), mode: 'new', feather: 0 } as const
  expect(selections.select(outside)).toBeUndefined()
  expect(selections.now.hasSelection).toBe(false)
})

it('packs masks without a loss', () => {
  // All strengths from 0 to 255 occur, with a 255 put in at each seventh place.
  const mask = Uint8Array.from({ length: 5000 }, (_, at) => (at % 7 ? at % 256 : 255))
  expect(unpackMask(packMask(mask))).toEqual(mask)
})
