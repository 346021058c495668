// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { floatingPanel, keepToolLayout, loadToolLayout, moveSlot, toolCursor } from './toolLayout'

/**
 * A shortened list passed in place of the full table, so the expected orders stay readable and new
 * tools do not change them.
 */
const slots = ['move', 'templates', 'images', 'brush', 'hand']
const floatingPos = { x: 80, y: 140 }
beforeEach(() => localStorage.clear())

it('keeps how the tools were arranged, and finds a place for new ones', () => {
  const usual = { sidebarSlots: slots, floatingSlots: [], floatingPos, floatingVisible: false }
  expect(loadToolLayout(slots)).toEqual(usual)
  // Text that is not JSON must read like empty storage, not throw.
  localStorage.setItem('zorvex:photo-tools', 'no layout')
  expect(loadToolLayout(slots)).toEqual(usual)
  // Templates goes in after move, and images after templates, so both land before later. Brush
  // stays out of the sidebar because the floating list has it, and later is kept though the slots
  // do not name it.
  keepToolLayout({ ...usual, sidebarSlots: ['hand', 'move', 'later'], floatingSlots: ['brush'], floatingVisible: true })
  expect(loadToolLayout(slots)).toMatchObject({
    sidebarSlots: ['hand', 'move', 'templates', 'images', 'later'],
    floatingSlots: ['brush'],
    floatingVisible: true,
  })
})

it('moves a tool to the floating panel and back', () => {
  const layout = loadToolLayout(slots)
  // The panel's own id is in neither list, so the slot is appended.
  const out = moveSlot(layout, 'images', { slotId: floatingPanel, pos: 'after', zone: 'floating' })
  expect(out).toMatchObject({ sidebarSlots: ['move', 'templates', 'brush', 'hand'], floatingSlots: ['images'] })
  const back = moveSlot(out, 'images', { slotId: 'hand', pos: 'before', zone: 'sidebar' })
  expect(back).toMatchObject({ sidebarSlots: ['move', 'templates', 'brush', 'images', 'hand'], floatingSlots: [] })
})

it('shows the pointer that fits the tool', () => {
  // Only the brush size differs between the second and third call.
  const signs = [toolCursor('move', false, 0), toolCursor('brush', false, 0), toolCursor('brush', false, 4)]
  expect([...signs, toolCursor('brush', true, 4)]).toEqual(['default', 'crosshair', 'none', 'grab'])
})
