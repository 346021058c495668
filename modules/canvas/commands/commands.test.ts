/*
 * Runs the editing commands against a small open design and checks the outcome by order, by stored
 * fields and by place on the page. Commands that return a change are passed to `design.run`, which
 * applies them as the person's own undoable step, while `store.applyChange` with 'colleague' plays
 * someone else editing the same document. A few helpers that return plain values are called
 * directly. Places that went through rotation are compared with a tolerance, since matrix
 * arithmetic rarely gives round numbers.
 */
import { beforeEach, expect, it } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { elementMatrix, pageBox, pageMatrix } from '~/shared/drawing/page/elementGeometry'
import { applyMatrix, type Matrix, unionOf } from '~/shared/drawing/vectors/geometry'
import { boardPlaces } from '~/modules/canvas/document/boardPages'
import { openDesign, type OpenDesign } from '~/modules/canvas/editor/openDesign'
import { wayOfCopies } from '~/modules/canvas/whiteboard/insertTemplate'
import { alignElements, alignSelection, distributeElements, flipSelection } from './align'
import { arrangeElements } from './arrange'
import { addElements, removeElements, updateElements } from './changeElements'
import { copyElements, duplicateElements, remapElementRefs, takeCopy } from './copyElements'
import { groupElements, ungroupElements } from './group'
import { maskElements } from './mask'
import { moveElements } from './moveElements'
import { duplicatePage, insertPages, removePage } from './pages'

/**
 * Small squares by default, so the expected places in the tests can be worked out by hand.
 */
const box = (id: string, x: number, y: number, width = 10, height = 10) =>
  ({ id, type: 'rectangle', x, y, width, height }) as const

let design: OpenDesign
// Each test gets a fresh design, with its own history and selection. The four boxes neither touch
// nor overlap, and their array order is the stacking order, lowest first.
beforeEach(() => {
  const elements = [box('a', 0, 0), box('b', 15, 20), box('c', 100, 40), box('d', 200, 50)]
  design = openDesign([{ id: 'p', name: 'Page', width: 1080, height: 500, elements }])
})
/**
 * Reads the stacking order as one string, 'abcd' at the start; the last letter lies on top.
 */
const order = () =>
  design.store
    .page('p')
    ?.elements.map(({ id }) => id)
    .join('')
/**
 * The box on the page with all containers applied, so it stays comparable when an element enters
 * or leaves a group and its own x and y change.
 */
const seen = (id: string) => pageBox(design.store.find(id)!, design.store.find)

it('aligns one element to its page and several to each other', () => {
  // A single element has only the page to align to: (1080 - 100) / 2 = 490, and for the right edge
  // 1080 - 100 = 980. The patch holds x alone, as y is not concerned.
  expect(alignElements([box('a', 5, 5, 100)], 'center', 1080, 500)).toEqual({ a: { x: 490 } })
  expect(alignElements([box('a', 5, 5, 100)], 'right', 1080, 500)).toEqual({ a: { x: 980 } })
  // Several take the leftmost edge among them, 5, and the one already there is listed as well.
  expect(alignElements([box('a', 5, 5), box('b', 9, 50)], 'left', 1080, 500)).toEqual({ a: { x: 5 }, b: { x: 5 } })
})

it('spreads the middle ones with equal gaps', () => {
  // The input is out of order on purpose, as neighbours are found by place. From 0 to 110 the
  // three boxes fill 30, leaving 80 for two gaps of 40, so b starts at 10 + 40 = 50.
  expect(distributeElements([box('c', 100, 0), box('a', 0, 0), box('b', 15, 0)], 'horizontal')).toEqual({
    b: { x: 50 },
  })
  // Two elements have no middle one, so nothing moves.
  expect(distributeElements([box('a', 0, 0), box('b', 15, 0)], 'horizontal')).toEqual({})
})

it('mirrors what is chosen as a whole, turned elements and those in a turned group too, and twice leaves all as it was', () => {
  const { store } = design
  // The setup mixes a turned element on the page with one that has another origin and sits in a
  // group both turned and mirrored. Flipping has to work through each of these matrices.
  design.run(updateElements(store, 'p', ['b'], { width: 30, rotation: 30 }))
  design.run(updateElements(store, 'p', ['c'], { width: 40, rotation: 10, transformOrigin: 'top left' }))
  design.run(groupElements(store, 'p', ['c', 'd'], 'g')!)
  design.run(updateElements(store, 'p', ['g'], { rotation: 20, scaleY: -1 }))
  const ids = ['a', 'b', 'c']
  // Follows the element's own top left corner. A bounding box could look right even if the element
  // inside it were turned the wrong way.
  const corner = (id: string) => applyMatrix(pageMatrix(store.find(id)!, store.find), { x: 0, y: 0 })
  const bounds = unionOf(ids.map(seen))!
  const [before, own] = [ids.map(corner), store.find('b')]
  design.run(flipSelection(store, 'p', ids, 'horizontal'))
  for (const [index, { x, y }] of before.entries()) {
    const now = corner(ids[index]!)
    // Mirroring about the middle of the common bounds: with bounds from 10 to 110, a corner at x
    // 30 lands at 20 + 100 - 30 = 90. The height stays as it was.
    expect(now.x).toBeCloseTo(2 * bounds.x + bounds.width - x, 1)
    expect(now.y).toBeCloseTo(y, 1)
  }
  design.run(flipSelection(store, 'p', ids, 'horizontal'))
  // Compared exactly, without tolerance, so rounding must not pile up over two flips.
  expect(store.find('b')).toEqual(own)
})

it('gives deleted elements back between the same neighbours, and chosen as before', () => {
  design.select(['b', 'c'])
  design.run(removeElements(design.store, 'p', ['b', 'c']))
  expect(order()).toBe('ad')
  // Removing elements also drops them from the selection, and undo has to restore both.
  expect(design.state.get().selectedIds).toEqual([])
  design.undo()
  expect(order()).toBe('abcd')
  expect(design.state.get().selectedIds).toEqual(['b', 'c'])
  design.redo()
  expect(order()).toBe('ad')
})

it('takes back only what the person did, while a colleague worked at the same time, and saves nothing for them', () => {
  const { store, persistence } = design
  const change = (id: string, fields: object) => updateElements(store, 'p', [id], fields)
  store.applyChange(change('d', { fill: 'green' }), 'colleague')
  // A colleague's change must not mark the document as having something to save.
  expect(persistence.state.get().isDirty).toBe(false)
  // Three live changes with foreign ones in between still form a single step: one undo removes the
  // text altogether, and one redo brings back 'Bow'.
  design.runLive(change('a', { text: 'B' }))
  store.applyChange(change('a', { fill: 'blue' }), 'colleague')
  design.runLive(change('a', { text: 'Bo' }))
  store.applyChange(removeElements(store, 'p', ['b']), 'colleague')
  design.runLive(change('a', { text: 'Bow' }))
  design.undo()
  // The blue fill and the missing b are the colleague's work, so undo leaves them alone.
  expect(store.find('a')).toEqual({ ...box('a', 0, 0), fill: 'blue' })
  expect(order()).toBe('acd')
  design.redo()
  expect(store.find('a')).toMatchObject({ text: 'Bow', fill: 'blue' })
  expect(order()).toBe('acd')
})

it('takes back a field only where nobody has changed it since', () => {
  design.run(updateElements(design.store, 'p', ['a'], { fill: 'red', name: 'Cup' }))
  const change = updateElements(design.store, 'p', ['a'], { fill: 'blue' })
  design.store.applyChange(change, 'colleague')
  // Undo is decided field by field: the fill was overwritten by someone else and stays blue, while
  // the untouched name goes away again.
  design.undo()
  expect(design.store.find('a')).toMatchObject({ fill: 'blue' })
  expect(design.store.find('a')).not.toHaveProperty('name')
})

it('changes nothing for who may only look', () => {
  const locked = openDesign(design.store.pages.get(), { isReadOnly: true })
  // A refused change is reported by false, and the element keeps its place.
  expect(locked.run(moveElements(locked.store, 'p', ['a'], { x: 5, y: 0 }))).toBe(false)
  expect(locked.store.find('a')?.x).toBe(0)
})

it('brings forward past one neighbour, and to the front past all', () => {
  // Both step over c together and keep their order among themselves.
  design.run(arrangeElements(design.store, 'p', ['a', 'b'], 'forward'))
  expect(order()).toBe('cabd')
  design.run(arrangeElements(design.store, 'p', ['c'], 'front'))
  expect(order()).toBe('abdc')
  // The chosen ones arrive at the back as a block, d still below c as it was before.
  design.run(arrangeElements(design.store, 'p', ['d', 'c'], 'back'))
  expect(order()).toBe('dcab')
})

it('lays a new element with a level above the lower ones only, and forgets levels that a new order contradicts', () => {
  // With level 10, n goes on top; s with 5 then slips in below n but above the boxes that have no
  // level.
  design.run(addElements('p', [{ ...box('n', 0, 0), zIndex: 10 }]))
  design.run(addElements('p', [{ ...box('s', 0, 0), zIndex: 5 }]))
  expect(order()).toBe('abcdsn')
  // Once s is put in front by hand, its lower level must no longer hold it under n.
  design.run(arrangeElements(design.store, 'p', ['s'], 'front'))
  expect(order()).toBe('abcdns')
})

it('leaves everything where it is seen when it is grouped, turned and ungrouped', () => {
  design.run(groupElements(design.store, 'p', ['a', 'b'], 'g'))
  // The group spans both members: b ends at 15 + 10 = 25 across and 20 + 10 = 30 down. It is
  // placed directly above its uppermost member.
  expect(design.store.find('g')).toMatchObject({ x: 0, y: 0, width: 25, height: 30, children: ['a', 'b'] })
  expect(order()).toBe('abgcd')
  design.run(updateElements(design.store, 'p', ['g'], { rotation: 90 }))
  const before = seen('a')
  design.run(ungroupElements(design.store, 'p', ['g']))
  expect(design.store.find('g')).toBeUndefined()
  expect(seen('a').x).toBeCloseTo(before.x, 1)
  expect(seen('a').y).toBeCloseTo(before.y, 1)
  // Having lost its container, the member carries the rotation itself; otherwise it would snap
  // upright.
  expect(design.store.find('a')?.rotation).toBe(90)
})

it('keeps a turned group around a member that moved, and the others in their place', () => {
  design.run(groupElements(design.store, 'p', ['a', 'b'], 'g'))
  design.run(updateElements(design.store, 'p', ['g'], { rotation: 30 }))
  const still = seen('b')
  // Moving a out to the upper left changes the group's bounds, and in a turned group that also
  // shifts its centre. The place of b shows whether this was made up for.
  design.run(moveElements(design.store, 'p', ['a'], { x: -40, y: -10 }))
  expect(seen('b').x).toBeCloseTo(still.x, 1)
  expect(seen('b').y).toBeCloseTo(still.y, 1)
  design.run(removeElements(design.store, 'p', ['a', 'b']))
  // A group that lost its last member goes with it, and one undo restores all of them.
  expect(design.store.find('g')).toBeUndefined()
  design.undo()
  expect(seen('b').x).toBeCloseTo(still.x, 1)
})

it('aligns what is seen of a turned element', () => {
  design.run(updateElements(design.store, 'p', ['c'], { rotation: 45 }))
  design.run(alignSelection(design.store, 'p', ['c', 'd'], 'bottom'))
  // The visible lower edges are compared: a 10 by 10 box turned by 45 degrees is about 14.14 high,
  // so its stored y and height would not tell.
  expect(seen('c').y + seen('c').height).toBeCloseTo(seen('d').y + seen('d').height, 1)
})

it('joins copied connectors with the copies, and leaves what was not copied alone', () => {
  // The connector starts at a, which is copied along, and ends at z, which is not. The id maker
  // returns 'n' each time, so both copies share that id.
  const line: CanvasElement = { ...box('l', 0, 0), type: 'connector', connectorFromId: 'a', connectorToId: 'z' }
  const { elements } = copyElements([box('a', 0, 0), line], { x: 10, y: 5 }, () => 'n')
  expect(elements[1]).toMatchObject({ id: 'n', connectorFromId: 'n', connectorToId: 'z', x: 10, y: 5 })
  const group = { ...box('g', 0, 0), children: ['a', 'z'] }
  expect(remapElementRefs(group, { a: 'n' }).children).toEqual(['n', 'z'])
  // With nothing to replace, the very same object comes back, not an equal copy.
  expect(remapElementRefs(group, {})).toBe(group)
})

it('copies a group with its members, above the original', () => {
  design.run(groupElements(design.store, 'p', ['a', 'b'], 'g'))
  const { change, rootIds } = duplicateElements(design.store, 'p', ['g'], { x: 10, y: 10 })
  design.run(change, rootIds)
  const copy = design.store.find(rootIds[0]!)
  expect(copy).toMatchObject({ type: 'group', x: 10, y: 10 })
  // Only the group takes the offset. Its members are placed relative to it, so shifting them as
  // well would move them twice.
  expect(copy?.children?.map((id) => design.store.find(id)?.x)).toEqual([0, 15])
})

it('goes to another page when the open one is deleted, and back when that is undone', () => {
  // The second page is added as a colleague's change, which keeps it out of the person's history:
  // the undo below brings back p and does not take q away.
  design.store.applyChange(
    {
      label: { key: '', english: '' },
      actions: [{ type: 'ADD_PAGE', page: { id: 'q', name: '', width: 1, height: 1, elements: [] }, atIndex: 1 }],
    },
    'colleague',
  )
  design.run(removePage('p'))
  expect(design.state.get().pageId).toBe('q')
  design.undo()
  expect(design.state.get().pageId).toBe('p')
  expect(order()).toBe('abcd')
})

it('cuts a picture to the shape above it, which keeps its place when the picture moves, and lets it out again', () => {
  const { store } = design
  // The picture is made far larger than d, so the mask's size can only come from the shape and not
  // from the picture.
  design.run(updateElements(store, 'p', ['c'], { type: 'image', x: 0, y: 0, width: 500, height: 400 }))
  design.run(maskElements(store, 'p', ['c', 'd'], 'mask'))
  expect(store.find('mask')).toMatchObject({ x: 200, y: 50, width: 10, height: 10, mask: { nodeId: 'd' } })
  design.run(moveElements(store, 'p', ['c'], { x: -30, y: 5 }))
  // Unlike an ordinary group, the mask doesn't grow or shift with a member that moves.
  expect(seen('mask')).toEqual({ x: 200, y: 50, width: 10, height: 10 })
  expect(seen('c')).toMatchObject({ x: -30, y: 5 })

  design.run(ungroupElements(store, 'p', ['mask']))
  expect([seen('c'), seen('d')]).toMatchObject([
    { x: -30, y: 5 },
    { x: 200, y: 50 },
  ])
  // Three undos lead back to before the mask, one redo makes it again and selects it. The picture
  // keeps its new size, as that first update is not undone.
  for (const _ of ['release', 'move', 'mask']) design.undo()
  design.redo()
  expect(design.state.get().selectedIds).toEqual(['mask'])
  design.undo()
  expect(store.page('p')?.elements.map(({ id }) => id)).toEqual(['a', 'b', 'c', 'd'])
  expect(seen('c')).toMatchObject({ x: 0, y: 0 })
})

it('copies out of a turned group what lies in it, as it is seen', () => {
  // The group is both turned and mirrored, so the copy must take over more than a shifted position
  // to look the same.
  const group = { id: 'g', type: 'group', x: 40, y: 30, width: 90, height: 60, rotation: 30, scaleX: -1 } as const
  const member = { ...box('m', 20, 10, 50, 20), parentId: 'g', rotation: 15 }
  const other = { ...box('o', 0, 0, 90, 60), parentId: 'g' }
  const { store } = openDesign([{ id: 'p', name: '', width: 500, height: 500, elements: [group, member, other] }])
  const [copy] = takeCopy(store, 'p', ['m'])
  // Uses the member's size of 50 by 20. Four corners in fixed order pin down rotation and
  // mirroring, which a box around them would hide.
  const cornersOf = (matrix: Matrix) =>
    [0, 50].flatMap((x) => [0, 20].map((y) => applyMatrix(matrix, { x, y }))).map((at) => [at.x, at.y])
  const seen = cornersOf(pageMatrix(store.find('m')!, store.find)).flat()
  expect(copy?.parentId).toBeUndefined()
  // Without a parent, the copy's own matrix must do what the original needed its whole chain of
  // containers for.
  for (const [index, value] of cornersOf(elementMatrix(copy!)).flat().entries()) expect(value).toBeCloseTo(seen[index]!)
})

it('lays the copy of a page beside it on the board, also where that was moved or came from a file', () => {
  const page = { ...design.store.page('p')!, spreadPosition: { x: 40, y: 30 } }
  const imported = {
    ...page,
    spreadPosition: undefined,
    figmaSourceInfo: { figmaPageId: 'f', originalX: 0, originalY: 0 },
  }
  // Covers a page with a set position on the board and one that has only the coordinates from its
  // import. In both cases the copy must not land on the original, yet it keeps the id of its
  // source.
  for (const original of [page, imported]) {
    const copy = duplicatePage([original], 'p', 'Copy')!.page
    const [first, second] = boardPlaces([original, copy])
    expect([second!.x, second!.y]).not.toEqual([first!.x, first!.y])
    expect(copy.figmaSourceInfo?.figmaPageId).toBe(original.figmaSourceInfo?.figmaPageId)
  }
})

it('pastes what lay beyond the end of a smaller page into its middle, and all else where it lay', () => {
  const page = { x: 0, y: 0, width: 400, height: 200 }
  // The logo starts at 3000 on a page 400 wide, so it is centred: 195 - 3000 = -2805 across and 95
  // - 90 = 5 down.
  expect(wayOfCopies(page, [box('logo', 3000, 90)], 0)).toEqual({ x: -2805, y: 5 })
  // Lying within the page, it needs no shift at all.
  expect(wayOfCopies(page, [box('logo', 30, 90)], 0)).toEqual({ x: 0, y: 0 })
})

it('brings pages behind the open one, and into its place as long as nothing was written there', () => {
  const page = (id: string, ...elements: CanvasElement[]) => ({ id, name: id, width: 1080, height: 500, elements })
  const title: CanvasElement = { id: 't', type: 'text', text: '', hint: 'Title' }
  // Builds a new deck for each case, with 'open' as the second page, and returns the page ids
  // after inserting two more behind it.
  const after = (...elements: CanvasElement[]) => {
    const deck = openDesign([page('first', box('a', 0, 0)), page('open', ...elements)])
    deck.run(insertPages(deck.store.pages.get(), 'open', [page('x'), page('y')]))
    return deck.store.pages.get().map(({ id }) => id)
  }
  expect(after()).toEqual(['first', 'x', 'y'])
  // A title that has a hint but nothing typed into it counts as untouched, so its page gives way;
  // with 'Water' typed in, the page stays in front of the new ones.
  expect(after(title)).toEqual(['first', 'x', 'y'])
  expect(after({ ...title, text: 'Water' })).toEqual(['first', 'open', 'x', 'y'])
})
