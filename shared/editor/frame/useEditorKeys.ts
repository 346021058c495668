import { useEffect, useEffectEvent } from 'react'
import { isShortcut } from '~/shared/ui/shortcut'
import { isTyping } from '~/shared/ui/useShortcut'

export type EditorKey = {
  /** A shortcut as "⌘⇧K", or what tells the press apart where the sign depends on the keyboard. */
  keys: string | ((press: KeyboardEvent) => boolean)
  /** False leaves the press to the browser, and to the keys that follow in the table. */
  run: (press: KeyboardEvent) => unknown
  /** Also while somebody types, or while a menu or a dialog is open. */
  isAlways?: boolean
}

const isPressed = ({ keys }: EditorKey, press: KeyboardEvent) =>
  typeof keys === 'string' ? isShortcut(press, keys) : keys(press)

/** A switch that was just pressed has the focus, and no use for letters. */
const isLetterOnSwitch = ({ key, target }: KeyboardEvent) =>
  /^[a-z]$/i.test(key) && target instanceof Element && target.matches('[type="checkbox"]')

/** What is typed as a number holds at once. So its field knows only the last of all steps, and undo stays with the editor. */
const isStepInNumber = (press: KeyboardEvent) =>
  press.target instanceof Element &&
  press.target.matches('[role="spinbutton"]') &&
  ['⌘Z', '⌘⇧Z', '⌘Y'].some((keys) => isShortcut(press, keys))

/** A popover over the editor has its own use for letters, arrows and Delete; undo and its like stay with the editor. */
const isForPopover = ({ target, ctrlKey, metaKey }: KeyboardEvent) =>
  !ctrlKey && !metaKey && target instanceof Element && target.closest('[role="dialog"]') !== null

/** The keys of an editor, from one table. */
export function useEditorKeys(table: EditorKey[]): void {
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (event.defaultPrevented || event.isComposing) return
    const isResting =
      (isTyping(event.target) && !isLetterOnSwitch(event) && !isStepInNumber(event)) ||
      isForPopover(event) ||
      document.querySelector('[aria-modal="true"], [role="menu"]') !== null
    const isTaken = table.some(
      (key) => (key.isAlways || !isResting) && isPressed(key, event) && key.run(event) !== false,
    )
    if (isTaken) event.preventDefault()
  })
  useEffect(() => {
    window.addEventListener('keydown', press)
    return () => window.removeEventListener('keydown', press)
  }, [])
}
