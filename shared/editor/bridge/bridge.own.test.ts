import { beforeEach, expect, it, vi } from 'vitest'
import { AppBridge } from './AppBridge'
import type { DesignState } from './bridgeState'
import { openAppBridge } from './bridgeLink'
import { readLaunchContext } from './launchContext'

/** A design with one page that only remembers what it was asked. */
function lentDesign(selected: string[]) {
  const asked: unknown[][] = []
  const known: Partial<DesignState> = {
    getElements: () => [{ id: 'cup', type: 'shape', scaleX: -2 }],
    getSelectedIds: () => selected,
    getZoom: () => 5,
    getCurrentPageId: () => 'p1',
    getPermissions: () => ({ canExport: true }),
  }
  const state = new Proxy(known, {
    has: (design, name) => name in design,
    get: (design, name) => Reflect.get(design, name) ?? ((...given: unknown[]) => void asked.push([name, ...given])),
  })
  return { state: state as DesignState, asked }
}

const sent: object[] = []
const bridge = new AppBridge()
beforeEach(() => {
  sent.length = 0
  vi.stubGlobal('Android', { trigger: (message: string) => sent.push(JSON.parse(message)) })
  vi.spyOn(console, 'warn').mockReturnValue()
})

it('does nothing without an open editor', () => {
  bridge.unbindState()
  bridge.design.call('delete')
  bridge.editor.call('history', 'undo')
  expect([bridge.design.get(), bridge.editor.get('zoom'), bridge.website.get(), sent]).toEqual([null, null, null, []])
})

it.each([
  [
    () => bridge.design.call('cup', 'flip_horizontal'),
    ['updateElement', 'cup', { scaleX: 2 }],
    'design.flip_horizontal',
  ],
  [() => bridge.design.call('ungroup'), ['ungroupElements', 'cup'], 'design.ungroup'],
  [() => bridge.design.call('send_top'), ['moveLayer', 'cup', 'top'], 'design.send_top'],
  [() => bridge.editor.call('history', 'undo'), ['undo'], 'editor.history.undo'],
  [() => bridge.editor.call('zoom', 'out'), ['setZoom', -5], 'editor.zoom.out'],
  [() => bridge.editor.call('zoom', 'set', 80), ['setZoom', 80], 'editor.zoom.set'],
  [() => bridge.editor.call('page', 'move_to', 'p2'), ['selectPage', 'p2'], 'editor.page.move_to'],
  [() => bridge.project.call('design', 'copy'), ['duplicatePage', 'p1'], 'project.design.copy'],
])('drives the open design and tells of it: %s', (command, asking, told) => {
  const { state, asked } = lentDesign(['cup'])
  bridge.bindState(state)
  command()
  expect(asked).toEqual([asking])
  expect(sent).toMatchObject([{ cmd: told, params: {} }])
})

it('leaves alone what it does not know, and what is not chosen', () => {
  const { state, asked } = lentDesign([])
  bridge.bindState(state)
  bridge.design.call('ungroup')
  bridge.design.call('cup')
  bridge.editor.call('zoom', 'set', 'wide')
  bridge.project.call('paint')
  expect([asked, sent]).toEqual([[], []])
  expect([bridge.permissions.get('canExport'), bridge.permissions.get('canFly')]).toEqual([true, null])
})

it.each([
  ['mobile=android', { enabled: true, device: 'Android', brand: 'glimmora', pageNumber: null }],
  ['app=kiln&page=2&design=d1', { enabled: true, device: null, brand: 'kiln', designId: 'd1', pageNumber: 2 }],
  ['app=kiln&page=last', { pageNumber: Number.NaN }],
  ['app=centre', { enabled: false, brand: null }],
  ['', { enabled: false, brand: null, designId: null }],
])('reads the launch with %o', (query, context) => {
  expect(readLaunchContext(new URLSearchParams(query))).toMatchObject(context)
})

it('is there only where the address asks for it', () => {
  expect([openAppBridge(), window.AppBridge]).toEqual([undefined, undefined])
  history.replaceState(null, '', '/create/editor?app=centre')
  expect(openAppBridge()).toBeUndefined()
  history.replaceState(null, '', '/create/editor?app=kiln')
  expect(openAppBridge()).toBe(openAppBridge())
  expect(Object.keys(window.AppBridge ?? {})).toEqual(['design', 'editor', 'project', 'permissions', 'website'])
})
