/*
 * Exercises layer commands and readers on small photos that are built in memory, so nothing is
 * drawn or stored. Each test builds its own layers through the helpers below and compares either
 * single fields or the whole tree written as one line of ids. The commands return new content
 * instead of changing what they get, which is why one starting photo can serve several
 * expectations in a row.
 */
import { expect, it } from 'vitest'
import { adjustmentsOn } from '~/modules/photos/adjust/adjustCommands'
import {
  addLayers,
  arrange,
  duplicate,
  group,
  lineUp,
  moveBy,
  reorder,
  ungroup,
} from '~/modules/photos/document/layerCommands'
import { layerPaintColors, toLayerPanelRows } from './layerRows'
import { duplicateLayerTree, findLayer, flattenLayers } from './layerTree'
import { newLayer, type PhotoContent, type PhotoLayer } from './photoLayer'
import { photoOf } from './photoSnapshot'

/**
 * The id is used as the name too, and is set last because `newLayer` makes a random one. Boxes are
 * 100 by 50 at y 0, so that sums of widths and gaps are easy to follow.
 */
const layer = (id: string, x = 0, more: Partial<PhotoLayer> = {}): PhotoLayer => ({
  ...newLayer(id, { x, y: 0, width: 100, height: 50 }, more),
  id,
})
const photo = (...layers: PhotoLayer[]): PhotoContent => ({ layers, width: 1000, height: 500, dpi: 72 })
const ids = (...names: string[]) => new Set(names)
/**
 * Writes a tree from the top layer down, with children in brackets: a group g of a and c above b
 * gives "g(a c) b". A group without children still shows as "g()".
 */
const order = (layers: PhotoLayer[]): string =>
  layers.map(({ id, children }) => (children ? `${id}(${order(children)})` : id)).join(' ')

// A fill colour is read from a name only if that is exactly # with six hex digits and " Fill".
// Another case, four digits or a trailing word give undefined.
it('says in the list what a layer is and has', () => {
  const names = ['#FF8800 Fill', '#FF8800 fill', '#FF88 Fill', '#FF8800 Fill copy']
  expect(toLayerPanelRows(names.map((name) => layer(name))).map(({ fillColor }) => fillColor)).toEqual([
    '#FF8800',
    undefined,
    undefined,
    undefined,
  ])
  // The inner layer has no lock of its own, so `locked: true` in its row can only come from the
  // group around it.
  const inner = layer('inner', 0, { effects: { spotBlurs: [{ enabled: true, blurStrength: 4 }] } })
  const [row] = toLayerPanelRows([layer('outer', 0, { type: 'group', locked: true, children: [inner] })])
  expect(row?.children?.[0]).toMatchObject({ locked: true, hasEffects: true, hasAdjustments: false })
  const text = { content: '', fontFamily: '', fontSize: 12 }
  expect(layerPaintColors(layer('a', 0, { type: 'text', textData: { ...text, color: '#11223344' } })).fill).toBe(
    '#112233',
  )
  // Text without a colour counts as black, while eight digits, as above, lose the last two.
  expect(layerPaintColors(layer('a', 0, { type: 'text', textData: text })).fill).toBe('#000000')
  // A stroke colour with a width of 0 paints nothing, so the stroke is expected as null although
  // its colour is set.
  const shapeData = {
    kind: 'star',
    fillColor: null,
    strokeColor: [1, 2, 3] as [number, number, number],
    strokeWidth: 0,
  }
  expect(layerPaintColors(layer('a', 0, { type: 'shape', shapeData }))).toEqual({ fill: null, stroke: null })
  expect(toLayerPanelRows([layer('a', 0, { type: 'text', textData: text })])[0]?.paint?.fill).toBe('#000000')
})

// The cropped box starts at 0 and the visible one at 10, so a shift that forgot one of the two
// would show.
it('copies a distorted layer aside with its corners, and shares nothing with it', () => {
  const inner = layer('inner', 10, {
    warpCorners: [
      [10, 0],
      [110, 0],
      [110, 50],
      [10, 50],
    ],
    originalBounds: { x: 0, y: 0, width: 200, height: 50 },
  })
  const from = layer('outer', 0, { type: 'group', children: [inner] })
  // Everything moves by 5 and 7: the corner at 10, 0 comes to lie at 15, 7. Only the outermost
  // copy takes the new name, and `idMap` leads from each old id to its new one.
  const { layer: copy, idMap } = duplicateLayerTree(from, 5, 7, 'Copy')
  const copied = copy.children?.[0]
  expect(copy).toMatchObject({ name: 'Copy', id: idMap.get('outer'), bounds: { x: 5, y: 7 } })
  expect(copied).toMatchObject({ name: 'inner', id: idMap.get('inner'), originalBounds: { x: 5, y: 7 } })
  expect(copied?.warpCorners?.[0]).toEqual([15, 7])
  expect(copied?.bounds).not.toBe(inner.bounds)
})

it('groups, orders and opens layers, and leaves locked ones where they are', () => {
  // d is locked, and is named in several commands below to show that they pass over it.
  const content = photo(layer('a'), layer('b', 200), layer('c', 400), layer('d', 600, { locked: true }))
  const grouped = group(content, ids('a', 'c', 'd'), 'Group')
  const [made = ''] = grouped.chosen ?? []
  expect(order(grouped.layers)).toBe(`${made}(a c) b d`)
  // The box spans both members: from a at 0 to the right edge of c, 400 + 100 = 500.
  expect(findLayer(grouped.layers, made)?.bounds).toEqual({ x: 0, y: 0, width: 500, height: 50 })

  const within = { ...content, layers: grouped.layers }
  // A group cannot be placed beside its own child, so there is no result at all.
  expect(reorder(within, ids(made), { id: 'a', place: 'above' })).toBeNull()
  const into = reorder(within, ids('b'), { id: made, place: 'into' })
  expect(order(into?.layers ?? [])).toBe(`${made}(b a c) d`)
  expect(order(ungroup(within, ids(made)).layers)).toBe('a c b d')

  // A positive step goes towards the top, which is the front of the list; a negative one goes
  // down.
  expect(order(arrange(content, ids('c'), 1).layers)).toBe('a c b d')
  expect(order(arrange(content, ids('a'), -1).layers)).toBe('b a c d')
  expect(order(arrange(content, ids('c', 'd'), 'top').layers)).toBe('c a b d')
  // Compared by identity: where nothing may move, the very same list comes back.
  expect(moveBy(content, ids('d'), 5, 5).layers).toBe(content.layers)
  // Names are compared here since the copy has a random id. It lies directly above its original.
  const copied = duplicate(content, ids('b'), (name) => `${name} copy`)
  expect(copied.layers.map(({ name }) => name)).toEqual(['a', 'b copy', 'b', 'c', 'd'])
  expect(order(addLayers(content, [layer('new')], 'b').layers)).toBe('a new b c d')
})

it('lines the members of a group up with even gaps, also after one has moved', () => {
  // The children are out of order on purpose: a lies leftmost but is second in the list.
  const content = photo(layer('g', 0, { type: 'group', children: [layer('b', 300), layer('a', 20), layer('c', 350)] }))
  const settings = { spacing: 10, paddingLeft: 5 }
  const { layers } = lineUp(content, 'g', settings)
  const places = (all: PhotoLayer[]) => flattenLayers(all).map(({ id, bounds }) => [id, bounds.x, bounds.width])
  // Worked out from the settings: a starts at the padding of 5, b at 5 + 100 + 10 = 115, c at 225.
  // The group ends with c at 325, as the right padding is 0.
  const lined = [
    ['g', 0, 325],
    ['a', 5, 100],
    ['b', 115, 100],
    ['c', 225, 100],
  ]
  expect(places(layers)).toEqual(lined)
  // Moving b by 40 has no lasting effect, because the group lines its members up again.
  expect(places(moveBy({ ...content, layers }, ids('b'), 40, 0).layers)).toEqual(lined)
})

it('reads photos from wherever a project keeps them', () => {
  // Width and dpi are 0 so that the fallbacks come into play, while the height of 300 must
  // survive.
  const snapshot = { _type: 'photo-editor-v1', layers: [layer('a')], width: 0, height: 300, dpi: 0 }
  expect(photoOf({ content: { pages: [{ elements: [] }] }, pages_json: [snapshot], canvas_width: 800 })).toMatchObject({
    width: 800,
    height: 300,
    dpi: 72,
  })
  expect(photoOf({ content: { pages: [snapshot] } })).toMatchObject({ width: 1920 })
  expect(photoOf({ pages_json: JSON.stringify({ pages: [snapshot] }) })?.layers).toHaveLength(1)
  // Text that is not JSON must give undefined rather than throw.
  expect(photoOf({ content: { pages: [] }, pages_json: 'no photo' })).toBeUndefined()
})

it('adjusts a layer with what is clipped to it as one, and finds the adjustments that lie on it', () => {
  const adjustment = (id: string, more: Partial<PhotoLayer> = {}) => layer(id, 0, { type: 'adjustment-layer', ...more })
  const clipped = { clippingMask: true }
  const content = photo(
    layer('words'),
    layer('shine', 0, clipped),
    adjustment('curves', clipped),
    layer('bottle'),
    adjustment('all'),
    layer('ground'),
  )
  const { layers } = addLayers(content, [adjustment('new')], 'bottle')
  // The new adjustment was asked for above bottle, but goes above shine and curves as well, since
  // these are clipped to bottle and would otherwise be parted from it.
  expect(order(layers)).toBe('words new shine curves bottle all ground')
  const found = (id?: string) => adjustmentsOn(layers, findLayer(layers, id)).map((one) => one.id)
  // An adjustment in the stack of bottle finds the same list as bottle itself. ground finds only
  // all, so what belongs to bottle does not reach it.
  expect(['words', 'bottle', 'new', 'ground', undefined].map(found)).toEqual([
    [],
    ['new', 'curves'],
    ['new', 'curves'],
    ['all'],
    ['new', 'all'],
  ])
})
