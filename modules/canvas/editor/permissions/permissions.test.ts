import { expect, it, vi } from 'vitest'
import { arrangeElements } from '~/modules/canvas/commands/arrange'
import { removeElements, updateElements } from '~/modules/canvas/commands/changeElements'
import { duplicateElements } from '~/modules/canvas/commands/copyElements'
import { groupElements } from '~/modules/canvas/commands/group'
import { moveElements } from '~/modules/canvas/commands/moveElements'
import { removePage, updatePage } from '~/modules/canvas/commands/pages'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { openDesign } from '~/modules/canvas/editor/openDesign'
import { type PermissionMap, resolveAtomicPermission } from '~/shared/drawing/permissions/atomicPermission'
import type { DesignRules } from '~/shared/drawing/permissions/designPermissions'
import { operationsOf } from '~/packages/core/templates/rules/elementActs'

const element: CanvasElement = {
  id: 'a',
  type: 'text',
  x: 0,
  y: 0,
  width: 10,
  height: 10,
  text: 'Name',
  fill: '#000000',
}
type Levels = { own?: PermissionMap; page?: PermissionMap; template?: PermissionMap }

it.each<[string, Levels, boolean]>([
  ['nothing', {}, true],
  ['a lock', { template: { locked: true } }, false],
  [
    'an element that is freer than its locked template',
    { own: { text_move: 'allow' }, template: { locked: true } },
    true,
  ],
  ['a bare operation of the element', { own: { move: 'deny' } }, false],
  ['an element that leaves it to the page', { own: { text_move: 'inherit' }, page: { text_move: 'deny' } }, false],
  ['a page against its template', { page: { text_move: 'allow' }, template: { text_move: 'deny' } }, true],
])('follows %s', (_, { own, page, template }, isAllowed) => {
  const request = {
    element,
    atomicKey: 'text_move',
    elementPermissions: { a: own },
    pagePermissions: page,
    templatePermissions: template,
    projectType: 'design' as const,
  }
  expect(resolveAtomicPermission(request)).toBe(isAllowed)
  expect(resolveAtomicPermission({ ...request, projectType: 'template' })).toBe(true)
  expect(resolveAtomicPermission({ ...request, projectType: 'template', viewOnly: true })).toBe(false)
})

it.each<[ElementPatch, string[]]>([
  [{ x: 1, y: 2 }, ['move']],
  [{ y: 1, height: 2 }, ['resize']],
  [{ x: 1, width: 2, height: 2, fontSize: 9, svgPathData: '' }, ['resize']],
  [{ text: 'New', richText: '', content: [], height: 40 }, ['editContent']],
  [{ fontSize: 9, richText: '', height: 40 }, ['styleFontSize']],
  [{ richText: '' }, ['editContent']],
  [{ textPath: 'arc-up', height: 40 }, ['styleAlignment']],
  [{ name: 'Cup', zIndex: 4 }, []],
])('knows what is done by writing %o', (patch, operations) => {
  expect(operationsOf(patch)).toEqual(operations)
})

function restricted(rules: DesignRules) {
  const elements = [element, { ...element, id: 'b' }, { ...element, id: 'c' }]
  const onRefused = vi.fn()
  const page = { id: 'p', name: '', width: 100, height: 100, background: { id: 'ground' }, elements }
  const pages = [page, { ...page, id: 'q', elements: [] }]
  const design = openDesign(pages, { projectType: 'restricted_design', metadata: rules, onRefused })
  const order = () => design.store.page('p')?.elements.map(({ id }) => id)
  return { design, store: design.store, order, onRefused }
}

it('keeps to the rules of a template whatever asks for a change', () => {
  const { design, store, order, onRefused } = restricted({
    template_permission: { locked: true },
    element_permissions: { a: { text_editContent: 'allow' } },
  })
  expect(design.run(updateElements(store, 'p', ['a'], { text: 'Ida' }))).toBe(true)
  expect(design.run(updateElements(store, 'p', ['a'], { height: 40 }))).toBe(true)
  const refused = [
    updateElements(store, 'p', ['b'], { text: 'Ida' }),
    updateElements(store, 'p', ['a'], { fill: '#ffffff' }),
    moveElements(store, 'p', ['a'], { x: 5, y: 0 }),
    duplicateElements(store, 'p', ['a'], { x: 5, y: 5 }).change,
    arrangeElements(store, 'p', ['a'], 'front'),
    removeElements(store, 'p', ['a', 'b']),
    updatePage('p', { width: 500 }),
    updatePage('p', { background: { color: '#ffffff' } }),
    removePage('q'),
  ]
  for (const change of refused) {
    expect(design.run(change)).toBe(false)
    expect(store.applyChange(change, 'person')).toBe(false)
  }
  expect(onRefused).toHaveBeenCalledTimes(refused.length)
  expect(order()).toEqual(['a', 'b', 'c'])
  design.viewMode.set('template')
  expect(design.run(moveElements(store, 'p', ['a'], { x: 5, y: 0 }))).toBe(true)
})

it('does what is allowed of a change, and leaves the rest', () => {
  const { design, store, order } = restricted({ element_permissions: { b: { move: 'deny', delete: 'deny' } } })
  design.run(moveElements(store, 'p', ['a', 'b'], { x: 5, y: 0 }))
  expect([store.find('a')?.x, store.find('b')?.x]).toEqual([5, 0])
  expect(design.run(groupElements(store, 'p', ['a', 'b'], 'g'))).toBe(false)
  design.run(arrangeElements(store, 'p', ['c'], 'back'))
  expect(order()).toEqual(['c', 'a', 'b'])
  design.run(removeElements(store, 'p', ['a', 'b', 'c']))
  expect(order()).toEqual(['b'])
})
