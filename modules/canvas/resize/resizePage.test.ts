import { expect, it } from 'vitest'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { clampElementToCanvas } from './clampElementToCanvas'
import { inferResizeConstraints } from './resizeConstraints'
import { resizePage } from './resizePage'
import { scaleElementToFormat } from './scaleElementToFormat'
import { separateStackedElements } from './separateStackedElements'

const square = { width: 1080, height: 1080 }
const story = { width: 1080, height: 1920 }
const wide = { width: 1920, height: 1080 }

const at = (id: string, x: number, y: number, width: number, height: number, more = {}): CanvasElement => {
  return { id, type: 'rectangle', x, y, width, height, ...more }
}
const pageOf = (...elements: CanvasElement[]): DesignPage => ({ id: 'p', name: 'Post', ...square, elements })
const resized = (to: typeof square, ...elements: CanvasElement[]) => {
  const { page, overflowing } = resizePage(pageOf(...elements), to)
  const byId: Record<string, CanvasElement | undefined> = Object.fromEntries(
    page.elements.map((element) => [element.id, element]),
  )
  return { overflowing, on: byId }
}

it('lets a ground fill the page, spreads the rest, and keeps what lies on something there', () => {
  const card = at('card', 200, 100, 400, 400)
  const found = resized(
    story,
    at('ground', 0, 0, 1080, 1080, { locked: true }),
    card,
    at('title', 240, 140, 200, 40, { type: 'text', fontSize: 24, lineHeight: 1.4 }),
    at('middle', 440, 700, 200, 100),
    at('fixed', 60, 900, 100, 100, { locked: true }),
    at('line', 538, 0, 4, 1080, { locked: true }),
  )
  expect(found.overflowing).toEqual([])
  expect(found.on).toMatchObject({
    ground: { x: 0, y: 0, width: 1080, height: 1920 },
    card: { x: 200, width: 400, height: 400 },
    title: { x: 240, fontSize: 24, lineHeight: 1.4 },
    middle: { x: 440, width: 200 },
    fixed: { x: 60, y: 900, width: 100 },
    line: { x: 538, y: 0, width: 4, height: 1920 },
  })
  expect(found.on.title!.y! - found.on.card!.y!).toBe(40)
  const { on } = resized(
    wide,
    at('middle', 440, 700, 200, 100),
    at('left', 60, 60, 100, 100),
    at('lower', 60, 300, 400, 90),
  )
  expect(on.middle).toMatchObject({ x: 860 })
  expect(on.left!.x).toBe(on.lower!.x)
  const over = resized(wide, at('plate', 980, -50, 200, 200), at('half', 0, 0, 1080, 540)).on
  expect(over).toMatchObject({ plate: { x: 1820, y: -50 }, half: { x: 0, y: 0, width: 1920 } })
  const line = (id: string, textAlign: string) => at(id, 90, 60, 900, 50, { type: 'text', textAlign })
  expect(resized(wide, line('l', 'left')).on.l).toMatchObject({ x: 160 })
  expect(resized(wide, line('c', 'center')).on.c).toMatchObject({ x: 510 })
})

it('fills the page with a frame, and arranges what lies in it like a page', () => {
  const found = resized(
    wide,
    at('frame', 0, 0, 1080, 1080, { type: 'frame', children: ['ground', 'title'] }),
    at('ground', 0, 0, 1080, 1080, { parentId: 'frame' }),
    at('title', 440, 490, 200, 100, { parentId: 'frame' }),
  )
  expect(found.on).toMatchObject({ frame: wide, ground: wide, title: { x: 860, y: 490, width: 200 } })
})

it('scales a group with what lies in it, and leaves a locked one as a whole', () => {
  const group = (id: string, more = {}) => [
    at(id, 100, 100, 300, 200, { type: 'group', children: [`${id}-in`], ...more }),
    at(`${id}-in`, 0, 0, 300, 200, { parentId: id, borderRadius: 20 }),
  ]
  const found = resized({ width: 540, height: 540 }, ...group('g'), ...group('locked', { locked: true }))
  expect(found.on).toMatchObject({
    g: { x: 50, y: 50, width: 150, height: 100 },
    'g-in': { x: 0, width: 150, height: 100, borderRadius: 10 },
    locked: { width: 300, height: 200 },
    'locked-in': { width: 300, height: 200, borderRadius: 20 },
  })
})

it('names what finds no room, and parts texts that touch only since', () => {
  const text = (id: string, y: number) => at(id, 60, y, 900, 30, { type: 'text', fontSize: 20, text: id })
  const small = { width: 108, height: 108 }
  const page = pageOf(text('first', 100), text('second', 160), at('photo', 60, 400, 900, 500), text('on it', 500))
  const { page: next, overflowing } = resizePage(page, small, (text) => ({ ...text, height: (text.fontSize ?? 0) * 4 }))
  const [first, second, photo, onIt] = next.elements
  expect(first!.fontSize).toBe(8)
  expect(second!.y).toBeGreaterThanOrEqual(first!.y! + first!.height!)
  expect(onIt!.y).toBeGreaterThan(photo!.y!)
  expect(resizePage(pageOf(at('wall', 0, 0, 900, 900, { locked: true })), small).overflowing).toEqual(['wall'])
  expect(overflowing).not.toContain('photo')
})

it('infers from its place to which sides an element keeps', () => {
  expect(inferResizeConstraints(at('all', 0, 0, 1070, 1080), square)).toEqual({
    horizontal: 'left-right',
    vertical: 'top-bottom',
    sizeModeX: 'fill',
    sizeModeY: 'fill',
  })
  expect(inferResizeConstraints(at('none', 0, 0, 0, 10), square)).toMatchObject({ horizontal: 'scale' })
  expect(inferResizeConstraints(at('corner', 900, 900, 100, 100), square)).toMatchObject({
    horizontal: 'right',
    vertical: 'bottom',
  })
})

it('scales words of another size within a text, and nothing by one', () => {
  const text = at('t', 10, 10, 100, 20, {
    type: 'text',
    fontSize: 40,
    richText: 'a <span style="font-size: 80px">b</span>',
  })
  expect(scaleElementToFormat(text, 1, 1)).toBe(text)
  expect(scaleElementToFormat(text, 0.5, 2)).toMatchObject({
    fontSize: 20,
    richText: 'a <span style="font-size: 40px">b</span>',
  })
})

it('moves what sticks out onto the page before it becomes smaller', () => {
  const overflowing: string[] = []
  expect(clampElementToCanvas(at('a', 500, 0, 1130, 10), square, overflowing)).toMatchObject({ x: 0, width: 1080 })
  expect(overflowing).toEqual([])
  expect(clampElementToCanvas(at('t', 0, 0, 10, 2000, { type: 'text' }), square, overflowing)).toMatchObject({
    height: 2000,
  })
  expect(overflowing).toEqual(['t'])
})

it('keeps old gaps between texts of a column, and leaves those side by side', () => {
  const before = [at('a', 0, 0, 100, 50), at('b', 0, 70, 100, 50), at('c', 300, 10, 100, 50)]
  const after = new Map(before.map((element) => [element.id, { ...element, height: 100 }]))
  separateStackedElements(after, before, 1000, 500)
  expect([after.get('b')?.y, after.get('c')?.y]).toEqual([110, 10])
  const lines = [at('a', 0, 0, 100, 50), at('b', 0, 60, 100, 50), at('c', 0, 120, 100, 50)]
  const taller = new Map(lines.map((element) => [element.id, { ...element, height: 150 }]))
  separateStackedElements(taller, lines, 100, 200)
  expect(Array.from(taller.values(), ({ y }) => y)).toEqual([0, 170, 340])
  const row = [at('title', 0, 0, 400, 50), at('left', 0, 60, 180, 20), at('right', 220, 60, 180, 20)]
  const below = new Map(row.map((element) => [element.id, element]))
  separateStackedElements(below, row, 100, 100)
  expect(Array.from(below.values())).toEqual(row)
})

it('takes no longer for an element among many', () => {
  const column = (count: number) =>
    pageOf(
      ...Array.from({ length: count }, (_, index) => at(`t${index}`, 90, index, 300, 1, { type: 'text', fontSize: 9 })),
    )
  const many = (count: number) => {
    const side = Math.ceil(Math.sqrt(count))
    const size = 1080 / side
    const spread = (index: number) =>
      at(`e${index}`, (index % side) * size, Math.floor(index / side) * size, size * 0.9, size * 0.9)
    return pageOf(...Array.from({ length: count }, (_, index) => spread(index)))
  }
  const timeOf = (page: DesignPage) => {
    const times = Array.from({ length: 9 }, () => {
      const start = performance.now()
      for (let round = 0; round < 5; round += 1) resizePage(page, story, (text) => ({ ...text, height: 12 }))
      return performance.now() - start
    })
    return Math.min(...times)
  }
  timeOf(many(300))
  expect(timeOf(many(1000)) / timeOf(many(100))).toBeLessThan(30)
  expect(timeOf(column(1000)) / timeOf(column(100))).toBeLessThan(40)
})
