/*
 * Checks whiteboard behaviour from making elements to recording activity, without a rendered
 * editor. The store tests build an endless page with the small helpers below, put notes and lines
 * on it through a real store change, and compare what comes out. Other tests call pure functions
 * for cursors, tools, templates and pasted text. The activity test replaces the database and
 * session modules before it loads the code that uses them.
 */
import { expect, it, vi } from 'vitest'
import { duplicateElements } from '~/modules/canvas/commands/copyElements'
import { createDesignStore } from '~/modules/canvas/document/designStore'
import { withFollowing } from '~/modules/canvas/document/withFollowing'
import { brushCursor, eraserCursor } from '~/modules/canvas/stage/toolCursors'
import { toolCursor } from '~/modules/canvas/stage/useToolCursor'
import { newText } from '~/modules/canvas/tools/newElements'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { boardTemplates } from './templates/boardTemplates'
import { createConnector, createStickyNote, notesOfTable } from './whiteboardElements'
import { toolAfter } from './whiteboardKeys'

/**
 * The id doubles as the words. The size is the default M, 220 by 180, and the sums expected
 * further down rest on that.
 */
const note = (id: string, x: number, y = 0) => createStickyNote(id, x, y, id, '#f9e2a0')
const join = (id: string, connectorFromId: string, connectorToId: string) =>
  createConnector(id, { connectorFromId, connectorToId })
const board = (elements: CanvasElement[]) => [
  { id: 'page', name: '', width: 1920, height: 1080, isEndless: true, elements },
]
/**
 * The elements go in through applyChange and not through the first pages, so the store handles
 * them as it would an edit. A line made by join names two notes and no points; its points exist
 * after this step.
 */
const add = (elements: CanvasElement[]) => {
  const store = createDesignStore(board([]))
  const label = { key: 'add', english: 'Add' }
  store.applyChange({ label, actions: [{ type: 'ADD_ELEMENT', pageId: 'page', elements }] }, 'person')
  return store
}

it('moves a line with its note in the same change, and shows it before', () => {
  const store = add([note('a', 0), note('b', 600), join('line', 'a', 'b')])
  const start = store.find('line')
  expect(start?.connectorPoints).toHaveLength(2)
  // Nothing is applied here: withFollowing is given a move of b and answers with what would
  // change, the line included.
  const shown = new Map(withFollowing(store, [['b', { y: 400 }]]))
  expect(shown.get('line')?.height).toBe(420)
  // Compares by identity, so even an equal copy of the line in the store would fail.
  expect(store.find('line')).toBe(start)
})

it('joins copies with each other, although only the notes were chosen, and leaves their votes behind', () => {
  const vote: CanvasElement = { id: 'vote', type: 'stamp', parentId: 'a', voteId: 'first', voterId: 'Ada' }
  // The line bc has one end outside of the choice, as c is not copied. The vote hangs on a, which
  // is.
  const store = add([note('a', 0), vote, note('b', 600), note('c', 1200), join('ab', 'a', 'b'), join('bc', 'b', 'c')])
  const { elements } = duplicateElements(store, 'page', ['a', 'b'], { x: 0, y: 300 })
  expect(elements.filter(({ voteId }) => voteId)).toEqual([])
  const ids = elements.filter(({ type }) => type === 'sticky').map(({ id }) => id)
  const lines = elements.filter(({ type }) => type === 'connector')
  // One pair is expected, from the copy of a to the copy of b. A copied bc, or an end still naming
  // an old note, would break this.
  expect(lines.map(({ connectorFromId, connectorToId }) => [connectorFromId, connectorToId])).toEqual([ids])
})

it('gives a board an edge around all that lies on it, once', () => {
  const [page] = board([note('a', -500, -300), note('b', 600)])
  const framed = page && framedPage(page)
  // From -500 to 600 + 220 is 1320 wide, and from -300 to 180 is 480 high. An edge of 48 on both
  // sides adds 96 and puts the origin at -548, -348.
  expect(framed).toMatchObject({ width: 1320 + 96, height: 480 + 96, origin: { x: -548, y: -348 } })
  expect(framed?.elements[0]).toMatchObject({ x: 48, y: 48 })
  // A page that has its edge comes back as the same object, so framing twice adds nothing.
  expect(framed && framedPage(framed)).toBe(framed)
})

it.each(boardTemplates)('joins what is there in the template $id', ({ elements }) => {
  const made = elements()
  const ids = new Set(made.map(({ id }) => id))
  // A set drops duplicates, so a smaller size means that two elements share an id.
  expect(ids.size).toBe(made.length)
  for (const { connectorFromId, connectorToId, parentId } of made)
    for (const id of [connectorFromId, connectorToId, parentId]) expect(id === undefined || ids.has(id)).toBe(true)
})

it('lets go of a tool at the second choice, except those that are always there', () => {
  expect(toolAfter('sticky', 'sticky')).toBe('select')
  expect(toolAfter('sticky', 'pan')).toBe('pan')
  expect(toolAfter('pan', 'pan')).toBe('pan')
})

it('shows brushes as large as they draw, within what a cursor can be', () => {
  // The cursor holds its picture percent-encoded, where %3D%22 stands for an equals sign and a
  // quote. Without a match the result is NaN, and the comparison fails.
  const sizeOf = (cursor: string) => Number(/width%3D%22(\d+)/.exec(cursor)?.[1])
  expect(sizeOf(brushCursor(3, '#000000'))).toBe(12)
  expect(sizeOf(eraserCursor(50))).toBe(88)
  // The two numbers are the point of the picture that does the pointing; crosshair is what the
  // browser falls back to.
  expect(toolCursor('pencil', 2, '#000000', false)).toContain('12 12, crosshair')
  expect([toolCursor('pan', 1, '', false), toolCursor('pan', 1, '', true)]).toEqual(['grab', 'grabbing'])
})

it('writes down once that a board was made, and each use of a template', async () => {
  const insert = vi.fn(async () => ({ error: null }))
  vi.doMock('~/packages/db/backendClient', () => ({ backendClient: { from: () => ({ insert }) } }))
  vi.doMock('~/packages/db/sessionStore', () => ({ getOmnarSession: () => ({ user_id: 'maya' }) }))
  // Loaded here and not at the top, because vi.doMock is not hoisted and affects imports that come
  // after it.
  const { createBoardEvents } = await import('./trackBoardEvent')
  // A tracker of its own starts with an empty memory of what was seen.
  const track = createBoardEvents()
  for (const event of ['board_created', 'board_created', 'template_used', 'template_used'] as const)
    await track(event, { boardId: 'board' })
  // Four calls leave three rows: the second board_created is dropped, while both uses of the
  // template are written.
  expect(insert).toHaveBeenCalledTimes(3)
  expect(insert).toHaveBeenCalledWith(expect.objectContaining({ user_id: 'maya', action: 'whiteboard:board_created' }))
})

it('takes a copied list in: a note for each line of a table, and room for all lines of a text', () => {
  // The second line holds nothing but a tab and gives no note; the tab after Nina leaves no space
  // behind.
  const notes = notesOfTable('Zoé\tRochat\r\n\t\r\nLuca\tMüller\r\nNina\t')
  expect(notes.map(({ text }) => text)).toEqual(['Zoé Rochat', 'Luca Müller', 'Nina'])
  expect(new Set(notes.map(({ x, y }) => `${x} ${y}`)).size).toBe(3)

  const page = { x: 0, y: 0, width: 1920, height: 1080 }
  const [one, three] = [newText(page, 'Zoé'), newText(page, 'Zoé\nLuca\nNina')]
  expect(three.width).toBe(one.width)
  // Three lines need about three times the height of one, and 2.9 leaves a little room below that.
  expect(three.height).toBeGreaterThan(2.9 * (one.height ?? 0))
  // These 320 characters hold no line break, so the added height comes from wrapping.
  expect(newText(page, 'a long sentence '.repeat(20)).height).toBeGreaterThan(2 * (one.height ?? 0))
})
