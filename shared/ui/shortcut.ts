const appleKeys = /Mac|iPhone|iPad/.test(globalThis.navigator?.platform ?? '')

const names: Record<string, string> = { '⌘': 'Ctrl', '⇧': 'Shift', '⌥': 'Alt', '⌫': 'Del', '↵': 'Enter' }

/** The key caps of a shortcut written as "⌘⇧K", in the words of the person's own keyboard. */
export function shortcutKeys(shortcut: string, isApple = appleKeys): string[] {
  const keys = shortcut.match(/[⌘⇧⌥⌃]|.+/gu) ?? []
  return isApple ? keys : keys.map((key) => names[key] ?? key)
}

export function shortcutText(shortcut: string, isApple = appleKeys): string {
  return shortcutKeys(shortcut, isApple).join(isApple ? '' : '+')
}

type Press = Pick<KeyboardEvent, 'key' | 'metaKey' | 'ctrlKey' | 'shiftKey' | 'altKey'>

/** How a sign such as "[" is typed differs between keyboards: some need Shift, some AltGr, which also counts as Ctrl and Alt. */
export function isShortcut(press: Press, shortcut: string): boolean {
  const key = shortcut.replace(/[⌘⇧⌥]/gu, '')
  if (press.key.toLowerCase() !== key.toLowerCase()) return false
  const isCommand = shortcut.includes('⌘')
  const isSign = key.length === 1 && !/[\p{L}\d]/u.test(key)
  const isControl = press.ctrlKey && !(isSign && press.altKey)
  return (
    (press.metaKey || isControl) === isCommand &&
    (isSign || press.altKey === shortcut.includes('⌥')) &&
    (!isCommand || press.shiftKey === shortcut.includes('⇧'))
  )
}
