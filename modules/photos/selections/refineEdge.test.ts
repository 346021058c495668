import { expect, it } from 'vitest'
import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { emptySelection, selectionOf } from './photoSelection'
import { edgeBandMask, refineSelectionEdge, type RefineSettings } from './refineEdge'

const [width, height] = [120, 90]
const none: RefineSettings = { radius: 0, smartRadius: false, smooth: 0, feather: 0, contrast: 0, shiftEdge: 0 }

/** Straw on green: a bale, with single blades that stand out of it. */
const isStraw = (x: number, y: number) => y >= 45 || (y >= 34 && x % 6 === 0)
function read({ x, y, width: wide, height: high }: Box): PixelBuffer {
  const part = new PixelBuffer(wide, high)
  for (let at = 0; at < wide * high; at++) {
    const grain = (at * 7) % 9
    const straw = isStraw(x + (at % wide), y + Math.floor(at / wide))
    part.data.set(straw ? [205 + grain, 170 + grain, 90, 255] : [50 + grain, 110 + grain, 60, 255], at * 4)
  }
  return part
}
const selected = (isIn: (x: number, y: number) => boolean) => {
  const selection = emptySelection(width, height)
  const mask = selection.mask.map((_, at) => (isIn(at % width, Math.floor(at / width)) ? 255 : 0))
  return selectionOf(selection, mask)
}

it('keeps fine blades, and no rim of the old ground', () => {
  // Selected roughly: a strip of the green came along, and the blades did not.
  const rough = selected((_, y) => y >= 42)
  const { mask } = refineSelectionEdge(rough, read, { ...none, radius: 10, smartRadius: true })
  const strengthAt = (x: number, y: number) => mask[y * width + x] ?? 0
  for (const x of [30, 60, 90]) {
    expect(strengthAt(x, 37)).toBeGreaterThan(230)
    expect(strengthAt(x + 3, 37)).toBeLessThan(10)
    expect(strengthAt(x + 3, 43)).toBeLessThan(10)
    expect(strengthAt(x + 3, 50)).toBe(255)
  }
})

it('goes on with what was not selected of the same thing', () => {
  const tight = selected((_, y) => y >= 57)
  const { mask } = refineSelectionEdge(tight, read, { ...none, radius: 3.7, smartRadius: true })
  expect([mask[53 * width + 33], mask[30 * width + 33]]).toEqual([255, 0])
})

it('changes nothing where nothing is set, and moves, steepens and softens edges', () => {
  const box = selected((x, y) => x >= 40 && x < 80 && y >= 30 && y < 60)
  const same = refineSelectionEdge(box, read, none)
  expect(same).toEqual({ ...box, shape: { type: 'mask' } })
  const widths = (settings: Partial<RefineSettings>) =>
    refineSelectionEdge(box, read, { ...none, ...settings }).mask.slice(45 * width, 46 * width)
  expect(widths({ shiftEdge: 100 }).filter((value) => value === 255)).toHaveLength(44)
  expect(widths({ shiftEdge: -100 }).filter((value) => value === 255)).toHaveLength(36)
  const soft = widths({ feather: 6 }).filter((value) => value > 0 && value < 255)
  const steep = widths({ feather: 6, contrast: 80 }).filter((value) => value > 0 && value < 255)
  expect(soft.length).toBeGreaterThan(steep.length)
})

it('begins the band at the edge, and at all that is half selected', () => {
  const mask = Uint8Array.from([0, 0, 0, 255, 255, 255, 255, 128, 255])
  expect([...edgeBandMask(mask, { width: 9, height: 1 }, 1)]).toEqual([0, 1, 1, 1, 1, 0, 1, 1, 1])
})
