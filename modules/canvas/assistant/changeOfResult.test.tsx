import { expect, it } from 'vitest'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { changeOfResult } from './changeOfResult'
import type { AiEditResult } from './editResult'

const text = (id: string, more = {}): CanvasElement => ({ id, type: 'text', text: id, fill: '#111111', ...more })
const nothing: AiEditResult = {
  updates: [],
  creations: [],
  deletions: [],
  duplications: [],
  summary: '',
  leftAlone: [],
}

it('is one step, without what is locked or ruled, and says how much that is', () => {
  const elements = [text('free'), text('kept', { locked: true }), text('ruled'), text('gone'), text('twice', { x: 10 })]
  const page = { id: 'page', name: '', width: 500, height: 500, elements }
  const design = openDesign([page], { metadata: { element_permissions: { ruled: { styleFill: 'deny' } } } })
  const updates = ['free', 'kept', 'ruled', 'nobody'].map((elementId) => ({ elementId, updates: { fill: '#b9563a' } }))
  const result = {
    ...nothing,
    updates: [
      ...updates,
      { elementId: 'free', updates: { x: 7 } },
      { elementId: 'twice', updates: { richText: '<div>Two <i>words</i></div>' } },
    ],
    deletions: ['gone', 'kept'],
    duplications: [{ elementId: 'twice', x: 90, id: 'taken', href: 'javascript:1' }],
  }
  const { change, left } = changeOfResult(design, result, { pageId: 'page', created: [text('new')] })
  expect(left).toBe(3)
  design.run(change)
  const now = design.store.pages.get()[0]?.elements ?? []
  expect(now.map(({ text: words, fill }) => [words, fill])).toEqual([
    ['free', '#b9563a'],
    ['kept', '#111111'],
    ['ruled', '#111111'],
    ['Two words', '#111111'],
    ['new', '#111111'],
    ['twice', '#111111'],
  ])
  expect(now[0]?.x).toBe(7)
  expect(now.at(-1)).toMatchObject({ x: 90 })
  expect([now.at(-1)?.id, now.at(-1)?.href]).not.toContain('taken')
  design.undo()
  expect(design.store.pages.get()[0]?.elements).toEqual(elements.map((element) => expect.objectContaining(element)))
  expect(design.history.get().undo).toBeUndefined()
})
