/*
 * Checks placement, hugging and the translation of settings against numbers worked out by hand.
 * The table runs computeAutoLayout through layOut, which turns each placement into a short string;
 * the later cases call computeHugSize and the converters directly.
 */
import { describe, expect, it } from 'vitest'
import { type AutoLayout, computeAutoLayout, computeHugSize, type LayoutChild } from './autoLayout'
import { autoLayoutFromEngine, autoLayoutToEngine, frameAutoLayoutToEngine } from './autoLayoutSettings'

const child = (id: string, width: number, height = 10, more: Partial<LayoutChild> = {}): LayoutChild => ({
  id,
  width,
  height,
  ...more,
})
/**
 * NO_WRAP has to be said, because a layout without a wrap value breaks into lines.
 */
const row: AutoLayout = { layoutMode: 'HORIZONTAL', wrap: 'NO_WRAP' }
const fill = (fillWeight: number, more: Partial<LayoutChild> = {}) =>
  ({ sizeModeX: 'FILL', fillWeight, ...more }) as const

/** "a 0,0 40x10" for each child. */
const layOut = (autoLayout: AutoLayout, width: number, height: number, children: LayoutChild[]) =>
  computeAutoLayout({ width, height, autoLayout }, children).map(
    (place) => `${place.nodeId} ${place.x},${place.y} ${place.width}x${place.height}`,
  )

describe('a layout', () => {
  // Together exactly 100 wide, so that widths of 100 and 99 fall on either side of the line break.
  const pair = [child('a', 40), child('b', 60, 20)]
  // By weight, 100 splits into 25 and 75; the limit cuts the first to 20 and the other stays at
  // 75. Spreading leaves 200 - 100 = 100 between the two, hence 40 + 100 = 140. Grid columns are
  // (120 - 20) / 2 = 50 wide, so the second starts at 70 and the second row at 30 + 5 = 35.
  it.each<[string, AutoLayout, number, LayoutChild[], string[]]>([
    ['breaks no line where all just fits', { ...row, wrap: 'WRAP' }, 100, pair, ['a 0,0 40x10', 'b 40,0 60x20']],
    ['breaks it where a pixel is missing', { ...row, wrap: 'WRAP' }, 99, pair, ['a 0,0 40x10', 'b 0,10 60x20']],
    [
      'shares room by weight and gives away nothing that a limit leaves',
      row,
      100,
      [child('a', 5, 10, fill(1, { maxWidth: 20 })), child('b', 5, 10, fill(3))],
      ['a 0,0 20x10', 'b 20,0 75x10'],
    ],
    [
      'leaves out who is hidden or placed freely',
      { ...row, itemSpacing: 5 },
      100,
      [
        child('a', 10),
        child('b', 10, 10, { visible: false }),
        child('c', 9, 9, { layoutPositioning: 'ABSOLUTE' }),
        child('d', 10),
      ],
      ['a 0,0 10x10', 'd 15,0 10x10'],
    ],
    [
      'turns the order round and centres in one line',
      { ...row, reverse: true, counterAxisAlignItems: 'CENTER', paddingLeft: 5 },
      100,
      pair,
      ['b 5,40 60x20', 'a 65,45 40x10'],
    ],
    [
      'spreads out and stretches',
      { ...row, primaryAxisDistribution: 'SPACE_BETWEEN', counterAxisAlignItems: 'STRETCH', paddingTop: 10 },
      200,
      pair,
      ['a 0,10 40x90', 'b 140,10 60x90'],
    ],
    [
      'keeps columns of the same width in a grid',
      { layoutMode: 'GRID', gridColumnCount: 2, itemSpacing: 20, lineSpacing: 5 },
      120,
      [child('a', 10), child('b', 10, 30), child('c', 10, 10, fill(1))],
      ['a 0,0 10x10', 'b 70,0 10x30', 'c 0,35 50x10'],
    ],
  ])('%s', (_name, settings, width, children, places) => {
    // Each case has a height of 100, which is where the centred 45 and 40 come from.
    expect(layOut(settings, width, 100, children)).toEqual(places)
  })
})

it('hugs what needs room, while who fills it takes what the others need', () => {
  const column: AutoLayout = { layoutMode: 'VERTICAL', wrap: 'NO_WRAP', itemSpacing: 10, paddingLeft: 5 }
  const container = { width: 900, height: 900, autoLayout: column }
  const children = [child('a', 500, 40, fill(1)), child('b', 200, 20)]
  // The filling child counts as 0 wide beside the fixed one: 200 + 5 = 205. The height is 40 + 10
  // + 20 = 70.
  expect(computeHugSize({ ...container, sizeModeX: 'HUG', sizeModeY: 'HUG' }, children)).toEqual({
    width: 205,
    height: 70,
  })
  expect(computeHugSize({ ...container, sizeModeY: 'HUG' }, children)).toEqual({ width: 900, height: 70 })
})

it('says the settings of a grid in both languages, though a frame knows none', () => {
  const padding = { top: 1, right: 2, bottom: 3, left: 4 }
  const grid = { direction: 'grid', gridColumnCount: 3, gap: 8, padding, counterAxisAlign: 'center' } as const
  // The grid sets no clipContent, so the first call's true is stored and the false of the second
  // is not used. wrap comes back true because a grid reads as wrapping.
  expect(autoLayoutFromEngine(autoLayoutToEngine(grid, true), false)).toMatchObject({
    ...grid,
    wrap: true,
    clipContent: true,
  })
  const frame = frameAutoLayoutToEngine({ layoutProps: { autoLayout: grid } })
  expect(frame).toMatchObject({ layoutMode: 'VERTICAL', paddingLeft: 4, itemSpacing: 8, clipContent: false })
  // The column count is removed, not set to undefined.
  expect(frame).not.toHaveProperty('gridColumnCount')
})
