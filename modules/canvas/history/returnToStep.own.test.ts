import { expect, it } from 'vitest'
import { Doc } from 'yjs'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { bindDesign } from '~/modules/canvas/together/bindDesign'
import { fillDesign } from '~/modules/canvas/together/sharedPages'
import { elementsOf } from '~/packages/core/designs/sharedDesign'
import { text } from '~/packages/core/text'

const pages = [{ id: 'p', name: 'Front', width: 400, height: 300, elements: [{ id: 'jar', type: 'circle' as const }] }]
const label = text('editor:history.change', 'Change')

it('goes to any state by a step of its own, also to those from before colleagues came', () => {
  const design = openDesign(pages)
  const change = (next: object) => {
    const place = { pageId: 'p', elementId: 'jar', prev: {} }
    design.store.applyChange({ label, actions: [{ type: 'UPDATE_ELEMENT', ...place, next }] }, 'person')
    design.settle()
  }
  const seen = () => design.store.find('jar')
  const names = () => [design.steps().done.length, design.steps().undone.length]
  change({ fill: 'red' })
  change({ fill: 'green' })
  const ydoc = new Doc()
  fillDesign(ydoc, { pages: design.store.pages.get(), metadata: {} })
  const part = bindDesign(design, ydoc, 'design')
  change({ fill: 'blue' })
  elementsOf(ydoc, 'p').get('jar')?.set('x', 7)

  expect(design.steps().done.map(({ after }) => after?.[0]?.elements[0]?.fill)).toEqual(['red', 'green', 'blue'])
  design.returnToStep(1)
  expect([seen(), names()]).toMatchObject([{ fill: 'red', x: 7 }, [4, 0]])
  design.undo()
  expect([seen(), names()]).toMatchObject([{ fill: 'blue', x: 7 }, [3, 1]])
  design.undo()
  expect(seen()?.fill).toBe('green')
  design.returnToStep(3)
  expect([seen()?.fill, names()]).toEqual(['blue', [3, 0]])
  part()
})

it('brings rules back with the pages', () => {
  const design = openDesign(pages, { projectType: 'template' })
  const rules = () => design.metadata.get().element_permissions
  design.changeRules(label, { element_permissions: { jar: { move: 'deny' } } })
  design.changeRules(label, { element_permissions: { jar: { move: 'allow' } } })
  design.returnToStep(1)
  expect(rules()).toEqual({ jar: { move: 'deny' } })
  design.undo()
  expect(rules()).toEqual({ jar: { move: 'allow' } })
})
