import { expect, it } from 'vitest'
import { resizeDesign } from '~/modules/canvas/resize/makeSizes'
import { text } from '~/packages/core/text'
import { openDesign } from './openDesign'
import { templateOperations } from './templateOperations'

const page = (id: string, words: string) => {
  const elements = [{ id: `${id}-text`, type: 'text' as const, text: words }]
  return { id, name: id, width: 100, height: 100, background: { id: `${id}-ground` }, elements }
}
const label = text('rules:history', 'Rules')

it('takes rules back as steps of their own, and leaves those that were set since', () => {
  const design = openDesign([page('p', 'Name')], { projectType: 'template' })
  const rules = () => design.metadata.get().element_permissions
  const set = (id: string, move: string, isLive?: boolean) =>
    design.changeRules(label, { ...design.metadata.get(), element_permissions: { ...rules(), [id]: { move } } }, isLive)
  set('a', 'deny')
  set('b', 'deny', true)
  set('b', 'allow', true)
  design.settle()
  expect(design.history.get().undo).toBe('Rules')
  design.undo()
  expect(rules()).toEqual({ a: { move: 'deny' } })
  design.redo()
  expect(rules()).toEqual({ a: { move: 'deny' }, b: { move: 'allow' } })
  design.undo()
  design.undo()
  expect(rules()).toBeUndefined()
  expect(design.persistence.state.get().isDirty).toBe(true)
})

it('changes a template with its rules in one step', () => {
  const design = openDesign([page('p', 'Ida')], { metadata: { template_permission: { locked: true } } })
  const { swapTemplate } = templateOperations(design, () => undefined)
  const next = { template_permission: { design_share: 'deny' } }
  swapTemplate({ id: 't', name: 'Sign', pages: [page('q', 'Name')], designMetadata: next })
  expect(design.metadata.get()).toMatchObject({ ...next, source_template_id: 't' })
  const ids = () => design.store.pages.get().flatMap(({ elements }) => elements.map(({ id }) => id))
  const swapped = ids()
  design.undo()
  expect([design.metadata.get(), ids()]).toEqual([{ template_permission: { locked: true } }, ['p-text']])
  expect(design.history.get().undo).toBeUndefined()
  design.redo()
  expect([design.metadata.get().source_template_id, ids()]).toEqual(['t', swapped])
})

it('leaves out of a template what its author tries as others, though not what colleagues do meanwhile', () => {
  const design = openDesign([page('p', 'Ida')], { projectType: 'template' })
  const change = (next: { text?: string; x?: number }, from: 'person' | 'colleague' = 'person') => {
    const place = { pageId: 'p', elementId: 'p-text', prev: {} }
    design.store.applyChange({ label, actions: [{ type: 'UPDATE_ELEMENT', ...place, next }] }, from)
  }
  const seen = () => design.store.pages.get()[0]?.elements[0]
  design.viewMode.set('restricted_design')
  change({ text: 'Ingrid' })
  expect(design.persistence.state.get().isDirty).toBe(false)
  change({ x: 5 }, 'colleague')
  change({ text: 'Ingrid Moe' })
  expect(design.withoutTrial()[0]?.elements[0]).toMatchObject({ text: 'Ida', x: 5 })
  expect(seen()).toMatchObject({ text: 'Ingrid Moe', x: 5 })
  design.viewMode.set('template')
  expect(seen()).toMatchObject({ text: 'Ida', x: 5 })
  expect(design.persistence.state.get().isDirty).toBe(false)
  design.undo()
  expect(seen()).toMatchObject({ text: 'Ingrid Moe', x: 5 })
  expect(design.persistence.state.get().isDirty).toBe(true)
})

it('gives pages their unit back with their size', () => {
  const metadata = { source_px_per_inch: 300, source_unit: 'mm' }
  const design = openDesign([{ ...page('p', ''), width: 3000, height: 2000, elements: [] }], { metadata })
  resizeDesign({ design }, { width: 1080, height: 1080, unit: 'px' })
  expect([design.metadata.get(), design.store.page('p')?.width]).toEqual([{}, 1080])
  design.undo()
  expect([design.metadata.get(), design.store.page('p')?.width]).toEqual([metadata, 3000])
})
