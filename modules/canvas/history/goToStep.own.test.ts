import { expect, it } from 'vitest'
import { Doc } from 'yjs'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { bindDesign } from '~/modules/canvas/together/bindDesign'
import { fillDesign } from '~/modules/canvas/together/sharedPages'
import { text } from '~/packages/core/text'

it('goes to any step and back to the work, also to steps from before colleagues came', () => {
  const pages = [
    { id: 'p', name: 'Front', width: 400, height: 300, elements: [{ id: 'jar', type: 'circle' as const }] },
  ]
  const design = openDesign(pages)
  const fill = (color: string) => {
    const change = {
      pageId: 'p',
      elementId: 'jar',
      prev: { fill: design.store.find('jar')?.fill },
      next: { fill: color },
    }
    design.run({ label: text('editor:history.change', 'Change'), actions: [{ type: 'UPDATE_ELEMENT', ...change }] })
  }
  const seen = () => design.store.find('jar')?.fill
  fill('red')
  fill('green')
  const ydoc = new Doc()
  fillDesign(ydoc, { pages: design.store.pages.get(), metadata: {} })
  const part = bindDesign(design, ydoc, 'design')
  fill('blue')

  const { done } = design.steps()
  expect(done.map(({ after }) => after?.[0]?.elements[0]?.fill)).toEqual(['red', 'green', 'blue'])
  design.goToStep(1)
  expect([seen(), design.steps().undone.length]).toEqual(['red', 2])
  design.goToStep(3)
  expect([seen(), design.steps().undone]).toEqual(['blue', []])
  part()
})
