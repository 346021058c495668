import { expect, it, vi } from 'vitest'
import type { CanvasAction } from './canvasAction'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { createPersistence } from '~/shared/editor/saving/persistence'
import { diffElements } from './diffElements'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { pagesReducer } from './pagesReducer'
import { repairClipPath } from './repairClipPath'

const element = (id: string, fields: Partial<CanvasElement> = {}): CanvasElement => ({
  id,
  type: 'rectangle',
  ...fields,
})
const page = (id: string, elements: CanvasElement[] = []): DesignPage => ({
  id,
  name: id,
  width: 100,
  height: 100,
  elements,
})
const ids = (records: { id: string }[]) => records.map(({ id }) => id).join('')

it('puts pages where they belong', () => {
  const pages = [page('a'), page('b'), page('c')]
  const run = (action: CanvasAction) => ids(pagesReducer(pages, action))
  expect(run({ type: 'ADD_PAGE', page: page('x'), atIndex: 9 })).toBe('abcx')
  expect(run({ type: 'ADD_PAGE', page: page('x'), atIndex: 0 })).toBe('xabc')
  expect(run({ type: 'REORDER_PAGES', nextIndices: {} })).toBe('abc')
  expect(run({ type: 'REORDER_PAGES', nextIndices: { a: 2 } })).toBe('bac')
})

it('leaves what an action does not concern the same, and removes fields set to nothing', () => {
  const pages = [page('a', [element('1', { href: 'x' }), element('2')]), page('b')]
  const action = {
    type: 'UPDATE_ELEMENT',
    pageId: 'a',
    elementId: '1',
    prev: {},
    next: { href: undefined, x: 3 },
  } as const
  const [first, second] = pagesReducer(pages, action)
  expect(second).toBe(pages[1])
  expect(first?.elements[1]).toBe(pages[0]?.elements[1])
  expect(Object.keys(first?.elements[0] ?? {})).toEqual(['id', 'type', 'x'])
})

it('tells removed, added and changed elements apart by their records', () => {
  const [a, b, c] = [element('a', { x: 1, name: 'A' }), element('b'), element('c')]
  const moved = element('a', { x: 2 })
  expect(diffElements('p', [a, b], [b, a])).toEqual([])
  expect(diffElements('p', [a, b], [moved, c])).toEqual([
    { type: 'REMOVE_ELEMENT', pageId: 'p', elementIds: ['b'], elements: [b] },
    { type: 'ADD_ELEMENT', pageId: 'p', elements: [c], atIndex: 1 },
    {
      type: 'UPDATE_ELEMENT',
      pageId: 'p',
      elementId: 'a',
      prev: { x: 1, name: 'A' },
      next: { x: 2, name: undefined },
    },
  ])
})

it('counts a change made during a save as not saved, and keeps all of them after a failed one', () => {
  const persistence = createPersistence(() => 7)
  const state = () => persistence.state.get()
  persistence.markDirty()
  persistence.markSaveStarted()
  persistence.markDirty()
  persistence.markSaved()
  expect(state()).toMatchObject({ isDirty: true, isSaving: false, lastSavedAt: 7 })
  persistence.markSaveStarted()
  persistence.markSaveFailed('No room')
  expect(state()).toMatchObject({ isDirty: true, saveError: 'No room' })
  persistence.markSaveStarted()
  persistence.markSaved()
  expect(state()).toMatchObject({ isDirty: false, saveError: undefined })
})

it('scales a clip path to its box, and leaves one that fits', () => {
  const picture = (d: string) =>
    element('a', { type: 'image', width: 200, height: 100, clipPath: { d, rule: 'evenodd' } })
  const fitting = picture('M0 0H199.7V100Z')
  expect(repairClipPath(fitting)).toBe(fitting)
  const offset = { x: 1, y: 1, width: 50.05, height: 10 }
  const repaired = repairClipPath({ ...picture('M0 0H100V50Z'), clipPathImageOffset: offset })
  expect(repaired.clipPath).toEqual({ d: 'M0,0H200V100Z', rule: 'evenodd' })
  expect(repaired.clipPathImageOffset).toEqual({ x: 2, y: 2, width: 100.1, height: 20 })
})

it('gives each tab a session of its own where the browser keeps one', async () => {
  const { editorSessionId } = await import('~/shared/editor/saving/editorSessionId')
  vi.stubGlobal('sessionStorage', undefined)
  expect(editorSessionId()).toBe('session-local')
})
