/*
 * Checks the retouching operations on small painted pictures whose right result can be computed. A
 * grey ramp, stripes, a disc or a plate is drawn, part of it is spoiled or marked, the operation
 * runs, and its pixels or its answer are compared with what was drawn. Limits are looser where
 * texture has to be guessed. The random grain is seeded, so that runs repeat.
 */
import { expect, it } from 'vitest'
import { PixelBuffer } from '~/modules/photos/brushes/PixelBuffer'
import { roundBrushTip } from '~/modules/photos/brushes/brushTip'
import { emptySelection } from '~/modules/photos/selections/photoSelection'
import { selectRectangle } from '~/modules/photos/selections/selectShapes'
import { seededRandom } from '~/packages/core/seededRandom'
import { cloneDab, findCloneSource } from './clone'
import { fillFromAround } from './fillFromAround'
import { healDab, sampleBufferBilinear, smoothMaskSeam } from './heal'
import { healRegion, selectionMaskToLayerMask } from './healRegion'
import { liquifyStep } from './liquify'

/** Grey that becomes lighter to the right, with whatever else is drawn on it. */
function wall(width: number, height: number, draw: (x: number, y: number) => number | undefined = () => undefined) {
  const buffer = new PixelBuffer(width, height)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const grey = draw(x, y) ?? 100 + x
      buffer.setPixel(x, y, grey, grey, grey, 255)
    }
  return buffer
}

it('heals a crack with the colours around it', () => {
  const cracked = wall(100, 60, (x, y) => (x > 20 && x < 80 && Math.abs(y - 30) < 3 ? 10 : undefined))
  // The mask reaches two pixels beyond the crack on each side: rows 26 to 34 around rows 28 to 32,
  // columns 19 to 81 around columns 21 to 79.
  const mask = new Uint8Array(6000).map((_, at) =>
    at % 100 > 18 && at % 100 < 82 && Math.abs(Math.floor(at / 100) - 30) < 5 ? 255 : 0,
  )
  expect(healRegion(cracked, mask, 10)).toBe(true)
  const farthest = [25, 40, 50, 60, 75].map((x) => Math.abs(cracked.getPixel(x, 30)[0] - 100 - x))
  expect(Math.max(...farthest)).toBeLessThan(8)
  expect(cracked.getPixel(50, 50)[0]).toBe(150)
  // A wide blemish never comes back from its own other end.
  const isBlemish = (x: number, y: number) => x > 50 && x < 150 && Math.abs(y - x * 0.7) < 14
  const blemished = wall(200, 160, (x, y) => (isBlemish(x, y) ? 0 : 140))
  const wide = new Uint8Array(200 * 160).map((_, at) => {
    const [x, y] = [at % 200, Math.floor(at / 200)]
    return x > 46 && x < 154 && Math.abs(y - x * 0.7) < 18 ? 255 : 0
  })
  healRegion(blemished, wide, 30)
  // Every fourth byte is the red channel. A single pixel copied from the blemish, which is 0,
  // would pull the minimum below 130.
  expect(Math.min(...blemished.data.filter((_, at) => at % 4 === 0))).toBeGreaterThan(130)
  // Nothing lies beside what is all of the picture.
  expect(healRegion(wall(20, 20), new Uint8Array(400).fill(255), 10)).toBe(false)
})

it.each([87, 150, 270])('keeps an even ground even below a brush of %i pixels', (size) => {
  const side = 700
  const away = (at: number) => Math.hypot((at % side) - 350, Math.floor(at / side) - 350)
  // The bright disc has a radius of 150 and gains 1 in 20 rows; around it is 70. The widest brush
  // reaches 135, so the dark ground comes within 15 pixels of the mask, and a pixel taken from
  // there would miss by more than 130.
  const sky = (at: number) => (away(at) < 150 ? 200 + Math.floor(at / side) / 20 : 70)
  const buffer = wall(side, side, (x, y) => sky(y * side + x))
  const mask = new Uint8Array(side * side).map((_, at) => (away(at) < size / 2 ? 255 : 0))
  for (const [at, value] of mask.entries()) if (value && away(at) < size / 4) buffer.data.set([0, 0, 0], at * 4)
  expect(healRegion(buffer, mask, size)).toBe(true)
  // The mask has an entry for each pixel of the picture, so changes outside the circle count as
  // well.
  const worst = mask.reduce((most, _, at) => Math.max(most, Math.abs((buffer.data[at * 4] ?? 0) - sky(at))), 0)
  expect(worst).toBeLessThan(3)
})

it('writes nothing where there is nothing to take, and softens only seams', () => {
  const mask = new Uint8Array(400).fill(255)
  expect(healDab(new PixelBuffer(20, 20), wall(20, 20), mask, 10, 10, 10, 10, 8)).toBe(0)
  const edge = wall(5, 5, (x) => (x < 3 ? 0 : 160))
  const inner = new Uint8Array(25).map((_, at) => (at % 5 < 3 ? 1 : 0))
  smoothMaskSeam(edge.data, inner, 5, 5, 1)
  // Columns 0 to 2 are marked, and the step of 160 comes right after them. Column 2 touches it and
  // takes on a quarter, 40; column 3 is not marked and stays as it was.
  expect([0, 1, 2, 3].map((x) => edge.getPixel(x, 2)[0])).toEqual([0, 0, 40, 160])
  expect(edge.getPixel(2, 0)[0]).toBe(0)
  expect(sampleBufferBilinear(edge, 3, 1.5)[0]).toBe(160)
})

it('tells which pixels of a smaller layer are selected', () => {
  const selection = selectRectangle(emptySelection(40, 40), { x: 10, y: 10, width: 10, height: 20 })
  // Ten layer pixels span 20 photo pixels, two each. The selection covers photo columns 10 to 19,
  // thus layer columns 0 to 4, and column 5 is the first one outside.
  const found = selectionMaskToLayerMask(
    new PixelBuffer(10, 10),
    selection,
    { x: 10, y: 10, width: 20, height: 20 },
    (_, mask) => mask,
  )
  expect([found[0], found[4], found[5]]).toEqual([255, 255, 0])
})

it('copies what lies beside, or the best match near there', () => {
  const buffer = wall(60, 20, (x) => (x % 20 < 10 ? 50 : 200))
  const source = wall(60, 20, (x) => (x % 20 < 10 ? 50 : 200))
  cloneDab(buffer, source, { x: 15, y: 10 }, { x: 45, y: 10 }, roundBrushTip(6, 100), 6, 1)
  expect(buffer.getPixel(15, 10)[0]).toBe(50)
  // Edges from dark to light lie at 10, 30 and 50, so the match for the edge at 10 that is nearest
  // to 33 is 30. The edges at 20 and 40 run the other way.
  const { x } = findCloneSource(
    source,
    wall(60, 20, (at) => (at % 20 < 10 ? 50 : 200)),
    { x: 10, y: 10 },
    { x: 33, y: 10 },
    12,
  )
  expect(Math.abs(x - 30)).toBeLessThan(1.5)
})

it('pushes pixels along the drag, and only there', () => {
  const pushed = wall(60, 40, (x) => (x < 30 ? 0 : 200))
  const settings = { size: 20, hardness: 100, strength: 100 }
  liquifyStep(pushed, 30, 20, 6, 0, settings)
  // Pixel 33 is 3 from the middle, inside the core of 9 that moves at full strength, and reads
  // from 33 - 6 = 27, which is dark. Row 2 lies 18 away, beyond the radius of 10.
  expect([pushed.getPixel(33, 20)[0], pushed.getPixel(33, 2)[0]]).toEqual([0, 200])
  const still = wall(60, 40)
  liquifyStep(still, 30, 20, 0, 0, settings)
  // The circle around 300 misses all 60 columns, so the step returns before it writes.
  liquifyStep(still, 300, 20, 9, 0, settings)
  expect(still.data).toEqual(wall(60, 40).data)
})

it('lets stripes go on where something lay over them', () => {
  const [width, height] = [120, 100]
  const stripeAt = (y: number) => (y % 20 < 6 ? 40 : 200)
  const image = new PixelBuffer(width, height)
  const mask = new Uint8Array(width * height)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const isTag = x >= 45 && x < 75 && y >= 30 && y < 65
      if (isTag) mask[y * width + x] = 255
      image.setPixel(x, y, isTag ? 255 : stripeAt(y), isTag ? 0 : stripeAt(y), isTag ? 0 : stripeAt(y), 255)
    }
  expect(fillFromAround(image, mask, 1)).toBe(true)
  let wrong = 0
  // Leaves out two pixels along the edges of the tag. Of the 31 by 26 that remain, at most 48 may
  // be off by more than 60.
  for (let y = 32; y < 63; y++)
    for (let x = 47; x < 73; x++) if (Math.abs(image.getPixel(x, y)[0] - stripeAt(y)) > 60) wrong++
  expect(wrong).toBeLessThan(31 * 26 * 0.06)
  expect(fillFromAround(image, mask.fill(255), 1)).toBe(false)
})

it('lets the rim of a plate go on below what lay across it, and the shade of the table', () => {
  const [width, height] = [240, 180]
  const random = seededRandom(5)
  const isPlate = (x: number, y: number) => Math.hypot(x - 60, y - 90) < 75
  const grainOf = Array.from({ length: height }, () => 24 * random())
  const colorAt = (x: number, y: number) => {
    const light = 1 - x / 600
    return (isPlate(x, y) ? [190, 50, 30] : [150, 105 + (grainOf[y] ?? 0), 70]).map((one) => one * light)
  }
  const image = new PixelBuffer(width, height)
  const mask = new Uint8Array(width * height)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      // The band starts on the plate and crosses its rim near x = 135 onto the table, so both
      // grounds have to go on below it.
      const isSpoon = Math.abs(y - 90 - (x - 130) / 3) < 9 && x > 85 && x < 190
      if (isSpoon) mask[y * width + x] = 255
      const [r = 0, g = 0, b = 0] = isSpoon ? [90, 90, 240] : colorAt(x, y)
      image.setPixel(x, y, r, g, b, 255)
    }
  const shares: number[] = []
  expect(fillFromAround(image, mask, 1, (share) => shares.push(share))).toBe(true)
  const far = [...mask.keys()]
    .filter((at) => mask[at])
    .map((at) => {
      const [x, y] = [at % width, Math.floor(at / width)]
      const filled = image.getPixel(x, y)
      return Math.max(...colorAt(x, y).map((one, channel) => Math.abs(one - (filled[channel] ?? 0))))
    })
  expect(far.filter((one) => one > 30).length).toBeLessThan(far.length * 0.05)
  // Sorting must change nothing: the progress may stand still but not go back.
  expect(shares).toEqual(shares.toSorted((one, other) => one - other))
  expect(shares.at(-1)).toBe(1)
})

it('keeps cut out what is cut out, and fills an empty place that somebody marked', () => {
  const [width, height] = [90, 60]
  const striped = () => {
    const image = wall(width, height, (x) => (x % 12 < 6 ? 60 : 190))
    for (let at = 0; at < width * height; at++) if (at % width >= 60) image.data[at * 4 + 3] = 0
    return image
  }
  const marked = (from: number, to: number) =>
    new Uint8Array(width * height).map((_, at) => (at % width >= from && at % width < to && at > 20 * width ? 255 : 0))
  const [thing, photo] = [striped(), striped()]
  // Of the 25 marked columns 15 are opaque here, against 5 of 20 in the second picture. So the
  // empty part stays empty here and is filled there.
  fillFromAround(thing, marked(45, 70), 2)
  expect([thing.getPixel(58, 40)[3], thing.getPixel(62, 40)[3]]).toEqual([255, 0])
  fillFromAround(photo, marked(55, 75), 2)
  expect(photo.getPixel(70, 40)[3]).toBe(255)
})
