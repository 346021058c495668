import { expect, it } from 'vitest'
import { isShortcut, shortcutText } from './shortcut'

it.each([
  ['⌘⇧C', true, '⌘⇧C'],
  ['⌘⇧C', false, 'Ctrl+Shift+C'],
  ['F2', false, 'F2'],
  ['⌘Enter', false, 'Ctrl+Enter'],
])('writes %s for an Apple keyboard: %s', (shortcut, isApple, expected) => {
  expect(shortcutText(shortcut, isApple)).toBe(expected)
})

const none = { metaKey: false, ctrlKey: false, shiftKey: false, altKey: false }

it.each([
  ['⌘K', { key: 'k', ctrlKey: true }, true],
  ['⌘K', { key: 'K', metaKey: true, shiftKey: true }, false],
  ['⌘⇧C', { key: 'C', metaKey: true, shiftKey: true }, true],
  ['c', { key: 'c', ctrlKey: true }, false],
  ['/', { key: '/', shiftKey: true }, true],
  ['[', { key: '[', ctrlKey: true, altKey: true }, true],
  ['[', { key: '[', metaKey: true }, false],
])('takes %s for the keys %o: %s', (shortcut, press, expected) => {
  expect(isShortcut({ ...none, ...press }, shortcut)).toBe(expected)
})
