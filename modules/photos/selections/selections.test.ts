import { expect, it } from 'vitest'
import { closeMaskGaps, erodeMask, dilateMask, fillMaskHoles, removeMaskSpecks, softenMaskEdge } from './cleanMask'
import { colorDifferenceDE2000, rgbToLab } from './colorDistance'
import { emptySelection, type PhotoSelection, selectionOf } from './photoSelection'
import { featherSelection, growSelection, shrinkSelection, smoothSelection } from './reshapeSelection'
import { colorsLike, refineMask, selectByColor, selectSubject, stretchMask } from './selectByColor'
import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import { sharpenEdges } from './sharpenEdges'
import { selectionEdgeSegments, traceOutline } from './selectionOutline'
import { brushSelection, selectEllipse, selectFromLayerAlpha, selectLasso, selectRectangle } from './selectShapes'

const none = emptySelection(30, 30)
const square = selectRectangle(none, { x: 10, y: 10, width: 10, height: 10 })
const at = ({ mask, width }: PhotoSelection, x: number, y: number) => mask[y * width + x]
const mask = (rows: string[]) => Uint8Array.from(rows.join(''), (sign) => (sign === '#' ? 255 : 0))
const drawn = (now: Uint8Array, width: number) =>
  Array.from({ length: now.length / width }, (_, row) =>
    Array.from(now.subarray(row * width, (row + 1) * width), (value) => (value >= 128 ? '#' : '.')).join(''),
  )

it('draws shapes into what is selected already', () => {
  expect(square.bounds).toEqual({ x: 10, y: 10, width: 10, height: 10 })
  const circle = selectEllipse(none, 15, 15, 8, 8, 'new', 4)
  expect([at(circle, 15, 15), at(circle, 7, 15), at(circle, 9, 15), at(circle, 0, 0)]).toEqual([255, 0, 128, 0])
  expect(selectEllipse(none, -50, -50, 5, 5)).toMatchObject({ hasSelection: true, bounds: null })
  const corners = [
    { x: 2, y: 2 },
    { x: 8, y: 2 },
    { x: 2, y: 8 },
  ]
  expect(selectLasso(none, corners.slice(1))).toBe(none)
  const both = selectLasso(square, corners, 'add')
  expect([at(both, 3, 3), at(both, 7, 7), at(both, 15, 15)]).toEqual([255, 0, 255])
  const less = brushSelection(square, 10, 10, 10, 0.7, 'subtract')
  expect([at(less, 15, 10), at(less, 19, 10), at(less, 19, 19)]).toEqual([0, 255 - 28, 255])
})

it('takes the strength of a layer from what it shows', () => {
  const source = {
    width: 2,
    height: 1,
    getPixel: (x: number) => [0, 0, 0, x === 0 ? 10 : 200] as [number, number, number, number],
  }
  const found = selectFromLayerAlpha(none, source, 3, 4)
  expect([at(found, 3, 4), at(found, 4, 4), found.bounds]).toEqual([0, 200, { x: 4, y: 4, width: 1, height: 1 }])
})

it('grows, shrinks and softens by pixels', () => {
  expect(growSelection(square, 0)).toBe(square)
  expect(growSelection(none, 5)).toBe(none)
  expect(growSelection(square, 3).bounds).toEqual({ x: 7, y: 7, width: 16, height: 16 })
  expect(shrinkSelection(square, 3).bounds).toEqual({ x: 13, y: 13, width: 4, height: 4 })
  expect([at(growSelection(square, 1, true), 9, 12), at(shrinkSelection(square, 1, true), 10, 12)]).toEqual([128, 128])
  const soft = featherSelection(square, 4)
  expect([9, 11, 14].map((x) => at(soft, x, 15))).toEqual([0, 128, 255])
  // The edge of the photo is no edge of a selection.
  const all = selectRectangle(none, { x: 0, y: 0, width: 30, height: 30 })
  expect(featherSelection(all, 5).mask).toEqual(all.mask)
  expect(new Set(smoothSelection(soft, 2).mask)).toEqual(new Set([0, 255]))
})

it('cleans masks', () => {
  const holes = mask(['######', '#.##.#', '####.#', '######', '.....#'])
  fillMaskHoles(holes, 6, 5, 1)
  expect(drawn(holes, 6)).toEqual(['######', '####.#', '####.#', '######', '.....#'])
  const specks = mask(['#..##.', '......', '..###.'])
  removeMaskSpecks(specks, 6, 3, 2)
  expect(drawn(specks, 6)).toEqual(['...##.', '......', '..###.'])
  const gap = mask(['#####', '##.##', '#####'])
  closeMaskGaps(gap, 5, 3)
  expect(drawn(gap, 5)[1]).toBe('#####')
  // The border eats into a mask, and nothing grows from outside.
  expect(drawn(erodeMask(mask(['###', '###', '###']), 3, 3, 1), 3)).toEqual(['...', '.#.', '...'])
  expect(drawn(dilateMask(mask(['...', '.#.', '...']), 3, 3, 1), 3)).toEqual(['.#.', '###', '.#.'])
  expect(Array.from(softenMaskEdge(mask(['...###']), 6, 1, 2))).toEqual([0, 64, 127, 128, 192, 255])
})

it('tells colours apart as eyes do', () => {
  const lab = rgbToLab(200, 40, 90)
  expect(colorDifferenceDE2000(...lab, ...lab)).toBe(0)
  // Pairs of the paper that describes the measure.
  expect(colorDifferenceDE2000(50, 2.6772, -79.7751, 50, 0, -82.7485)).toBeCloseTo(2.0425, 4)
  expect(colorDifferenceDE2000(50, 2.5, 0, 61, -5, 29)).toBeCloseTo(22.8977, 4)
  expect(colorDifferenceDE2000(2.0776, 0.0795, -1.135, 0.9033, -0.0636, -0.5514)).toBeCloseTo(0.9082, 4)
})

it('finds what looks alike, and what stands out', () => {
  const colors: Record<string, number[]> = { w: [198, 211, 220, 255], b: [31, 74, 142, 255], s: [170, 186, 198, 255] }
  const rows = ['wwwwwwww', 'wwwbbwww', 'wwwbwbww', 'wwwbbbww', 'wwssssww', 'wwwwwwww']
  // Each sign is a field of 5 × 5 pixels, as a click looks at those around it.
  const large = rows.flatMap((row) => Array.from({ length: 5 }, () => row.replace(/./g, '$&$&$&$&$&')))
  const data = Uint8ClampedArray.from(
    large
      .join('')
      .split('')
      .flatMap((one) => colors[one] ?? []),
  )
  const seen = { width: 40, height: 30, data }
  const small = (found: Uint8Array) => {
    const all = drawn(found, 40)
    return rows.map((_, row) => rows.map((__, column) => all[row * 5 + 2]?.[column * 5 + 2]).join(''))
  }
  const find = (tolerance: number, isContiguous: boolean) =>
    small(selectByColor(seen, { x: 2, y: 2 }, colorsLike(seen, { x: 2, y: 2 }, tolerance), isContiguous))
  expect(find(12, true).slice(2, 5)).toEqual(['###...', '###...', '##....'])
  expect(find(12, false)[2]).toBe('###.#.')
  expect(find(60, true)[4]).toBe('######')
  const inside = selectByColor(seen, { x: 22, y: 17 }, colorsLike(seen, { x: 22, y: 17 }, 12), true)
  expect(small(inside)[2]).toBe('...#.#')
  expect(small(selectSubject(seen))[3]).toBe('...###')
  const stretched = selectionOf(emptySelection(80, 60), stretchMask(inside, seen, { width: 80, height: 60 }))
  expect(stretched.bounds).toMatchObject({ x: 29, width: 32 })
  // Seen closely, the edge lies where the colours change.
  const rough = stretchMask(inside, seen, { width: 80, height: 60 })
  const near = {
    width: 80,
    height: 60,
    data: new Uint8ClampedArray(80 * 60 * 4).map(
      (_, at) => data[(Math.floor(at / 640) * 40 + Math.floor((at % 320) / 8)) * 4 + (at % 4)] ?? 0,
    ),
  }
  refineMask(
    rough,
    near,
    { seen: near, region: { x: 0, y: 0, width: 80, height: 60 } },
    colorsLike(near, { x: 44, y: 34 }, 12),
    2,
  )
  expect([29, 30, 39, 40].map((x) => rough[34 * 80 + x])).toEqual([0, 255, 255, 255])
})

it('follows the edge of a selection in one line', () => {
  expect(selectionEdgeSegments(selectRectangle(none, { x: 4, y: 4, width: 1, height: 1 }))).toHaveLength(4)
  const lines: number[][] = []
  const trace = (rows: string[], most = 100) => {
    lines.length = 0
    return traceOutline(mask(rows), rows[0]?.length ?? 0, rows.length, { most, line: (points) => lines.push(points) })
  }
  expect(trace(['......', '.##.#.', '.##...', '......'])).toBe(true)
  expect(lines.map((points) => points.length / 2)).toEqual([9, 5])
  expect(lines.every((points) => points[0] === points.at(-2) && points[1] === points.at(-1))).toBe(true)
  // Cut off by the edge of what is seen, the line stays open.
  trace(['.##.', '.##.', '.##.'])
  expect(lines).toHaveLength(2)
  expect(trace(['#.#.#.', '.#.#.#', '#.#.#.'], 5)).toBe(false)
})

it('draws a coarse edge anew where the colours of the photo change', () => {
  const [width, height] = [80, 40]
  const pixels = new PixelBuffer(width, height)
  const greyAt = (x: number) => (x < 43 ? 220 : x === 43 ? 140 : 60)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) pixels.setPixel(x, y, greyAt(x), greyAt(x), greyAt(x), 255)
  const coarse = selectRectangle(emptySelection(width, height), { x: 0, y: 0, width: 40, height })
  const read = ({ x, y, width: wide, height: high }: { x: number; y: number; width: number; height: number }) => {
    const part = new PixelBuffer(wide, high)
    for (let at = 0; at < wide * high; at++) {
      const [column, row] = [at % wide, Math.floor(at / wide)]
      part.setPixel(column, row, ...pixels.getPixel(x + column, y + row))
    }
    return part
  }
  const sharp = sharpenEdges(coarse, 5, read)
  expect([...sharp.subarray(20 * width + 38, 20 * width + 47)]).toEqual([255, 255, 255, 255, 255, 128, 0, 0, 0])
  // Where both sides look the same, the edge stays where it was.
  expect(sharpenEdges(coarse, 5, ({ width: wide, height: high }) => new PixelBuffer(wide, high))).toEqual(coarse.mask)
})
