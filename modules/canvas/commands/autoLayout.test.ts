import { expect, it } from 'vitest'
import { inferAutoLayoutAlignment, inferAutoLayoutDirection } from '~/modules/canvas/document/inferAutoLayout'
import { pageBox } from '~/shared/drawing/page/elementGeometry'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { boxPatches } from '~/modules/canvas/stage/boxPatches'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { addAutoLayout, buildAutoLayoutPatch, directionSettings } from './autoLayout'
import { updateElements } from './changeElements'
import { duplicateElements } from './copyElements'
import { dropElements } from './reparent'

const box = (id: string, x: number, y: number, width = 100, height = 20, more: Partial<CanvasElement> = {}) =>
  ({ id, type: 'rectangle', x, y, width, height, ...more }) as const
const open = (...elements: CanvasElement[]) => {
  const design = openDesign([{ id: 'p', name: 'Page', width: 1000, height: 1000, elements }])
  const { store } = design
  return {
    ...design,
    change: (id: string, patch: Partial<CanvasElement>) => design.run(updateElements(store, 'p', [id], patch)),
    seen: (id: string) => {
      const { x, y, width, height } = pageBox(store.find(id)!, store.find)
      return [x, y, width, height]
    },
  }
}

it.each<[string, CanvasElement[], string, string]>([
  [
    'a row whose middles meet',
    [box('a', 0, 10, 50, 20), box('b', 60, 0, 50, 40), box('c', 120, 5, 50, 30)],
    'HORIZONTAL',
    'CENTER',
  ],
  ['a row on one ground', [box('a', 0, 20, 50, 20), box('b', 60, 0, 50, 40)], 'HORIZONTAL', 'MAX'],
  ['a column from edge to edge', [box('a', 0, 0), box('b', 0, 30), box('c', 0, 60)], 'VERTICAL', 'STRETCH'],
  ['two that lie on each other', [box('a', 0, 0), box('b', 0, 0)], 'VERTICAL', 'STRETCH'],
])('reads off %s how it is laid out', (_name, boxes, direction, counter) => {
  const sized = boxes.map(({ x = 0, y = 0, width = 0, height = 0 }) => ({ x, y, width, height }))
  const found = inferAutoLayoutDirection(sized)
  const bounds = {
    minX: 0,
    minY: 0,
    maxX: Math.max(...sized.map(({ x, width }) => x + width)),
    maxY: Math.max(...sized.map(({ y, height }) => y + height)),
  }
  expect(found).toBe(direction)
  expect(inferAutoLayoutAlignment(sized, found, bounds)).toEqual({ primary: 'MIN', counter })
})

it('puts elements in a frame where they stand, and keeps it around them through every change and back', () => {
  const { store, run, undo, change, seen } = open(box('b', 50, 130), box('a', 50, 100), box('c', 50, 160))
  run(addAutoLayout(store, 'p', ['a', 'b', 'c'], 'frame')?.change)
  expect(['a', 'b', 'c'].map(seen)).toEqual([100, 130, 160].map((y) => [50, y, 100, 20]))
  change('a', { height: 50 })
  expect([seen('c'), seen('frame')]).toEqual([
    [50, 190, 100, 20],
    [50, 100, 100, 110],
  ])
  const frame = store.find('frame')!
  run(
    updateElements(
      store,
      'p',
      ['frame'],
      buildAutoLayoutPatch(frame, store.members('p', 'frame'), directionSettings('HORIZONTAL')),
    ),
  )
  expect([seen('c'), seen('frame')]).toEqual([
    [270, 115, 100, 20],
    [50, 100, 320, 50],
  ])
  undo()
  undo()
  undo()
  expect(store.page('p')?.elements).toEqual([box('b', 50, 130), box('a', 50, 100), box('c', 50, 160)])
})

it('reads a frame line by line in another direction, and keeps its order when lines begin and end', () => {
  const names = ['a', 'b', 'c', 'd', 'e', 'f']
  const members = names.map((id, at) => box(id, (at % 3) * 110, at < 3 ? 0 : 30, 100, 20, { parentId: 'frame' }))
  const autoLayout = { layoutMode: 'HORIZONTAL', wrap: 'WRAP' } as const
  const frame: CanvasElement = { ...box('frame', 0, 0, 320, 50), type: 'frame', autoLayout, children: names }
  expect(buildAutoLayoutPatch(frame, members, { wrap: 'NO_WRAP' }).children).toBeUndefined()
  const turned = buildAutoLayoutPatch({ ...frame, children: undefined }, members.toReversed(), {
    layoutMode: 'VERTICAL',
  })
  expect(turned.children).toEqual(names)
})

it('puts the copy of a row behind that row', () => {
  const { store, run, seen } = open(
    {
      ...box('list', 0, 0, 100, 40),
      type: 'frame',
      autoLayout: { wrap: 'NO_WRAP', layoutMode: 'VERTICAL' },
      children: ['a', 'b'],
    },
    box('a', 0, 0, 100, 20, { parentId: 'list' }),
    box('b', 0, 20, 100, 20, { parentId: 'list' }),
  )
  const { change, rootIds } = duplicateElements(store, 'p', ['a'], { x: 5, y: 5 })
  run(change)
  expect([...rootIds, 'b'].map(seen)).toEqual([
    [0, 20, 100, 20],
    [0, 40, 100, 20],
  ])
})

it('lays out what lies in each other, from a group within to the frame around', () => {
  const column = { layoutMode: 'VERTICAL', wrap: 'NO_WRAP' } as const
  const hug = { sizeModeX: 'HUG', sizeModeY: 'HUG' } as const
  const { change, seen } = open(
    {
      ...box('outer', 0, 0, 300, 60),
      type: 'frame',
      autoLayout: column,
      children: ['inner', 'last'],
      childSizing: hug,
    },
    {
      ...box('inner', 0, 0, 300, 40),
      type: 'frame',
      parentId: 'outer',
      autoLayout: { ...column, paddingTop: 10 },
      children: ['group'],
      childSizing: { sizeModeX: 'FILL', sizeModeY: 'HUG' },
    },
    { ...box('group', 0, 10, 50, 30), type: 'group', parentId: 'inner', children: ['cup'] },
    box('cup', 0, 0, 50, 30, { parentId: 'group' }),
    box('last', 0, 40, 300, 20, { parentId: 'outer' }),
  )
  change('cup', { height: 90 })
  expect([seen('last'), seen('outer')]).toEqual([
    [0, 100, 300, 20],
    [0, 0, 300, 120],
  ])
  change('last', { width: 200 })
  expect([seen('inner'), seen('outer')]).toEqual([
    [0, 0, 200, 100],
    [0, 0, 200, 120],
  ])
})

it('moves elements between containers where they are seen, and never into themselves', () => {
  const { store, run, seen } = open(
    { ...box('section', 100, 50, 300, 300), type: 'section' },
    { ...box('group', 10, 10), type: 'group', parentId: 'section', children: ['cup'] },
    box('cup', 0, 0, 100, 20, { parentId: 'group' }),
    box('plate', 500, 500),
  )
  run(dropElements(store, 'p', ['plate'], { x: -380, y: -420 }, { parentId: 'section' }))
  expect(store.find('plate')).toMatchObject({ parentId: 'section', x: 20, y: 30 })
  run(dropElements(store, 'p', ['plate'], { x: 5, y: 0 }, {}))
  expect(store.find('plate')).toEqual(box('plate', 125, 80))
  const before = store.pages.get()
  for (const parentId of ['group', 'cup']) run(dropElements(store, 'p', ['group'], { x: 9, y: 9 }, { parentId }))
  expect(store.pages.get()).toBe(before)
  expect(seen('cup')).toEqual([110, 60, 100, 20])
})

it('stretches the rows of a list, but not what joins them or was given a size', () => {
  const { store, run, change, seen } = open(box('a', 0, 0), box('b', 0, 30), box('cup', 500, 0, 40, 40))
  run(addAutoLayout(store, 'p', ['a', 'b'], 'list')?.change)
  run(dropElements(store, 'p', ['cup'], { x: -490, y: 0 }, { parentId: 'list', index: 1 }))
  const patches = new Map(boxPatches(store, 'p', store.find('b')!, { x: 0, y: 80, width: 60, height: 20 }))
  change('b', patches.get('b') ?? {})
  change('list', { width: 300, childSizing: { sizeModeX: 'FIXED', sizeModeY: 'HUG' } })
  expect(['a', 'cup', 'b'].map(seen)).toEqual([
    [0, 0, 300, 20],
    [0, 30, 40, 40],
    [0, 80, 60, 20],
  ])
})
