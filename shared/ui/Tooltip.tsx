import { cloneElement, createContext, useContext, type ReactElement } from 'react'
import { shortcutText } from './shortcut'
import type { Side } from './sides'

export type TooltipProps = {
  text: string
  /** Written as "⌘K"; shown in the words of the person's keyboard. */
  shortcut?: string
  side?: Side
  align?: 'start' | 'center' | 'end'
  /** For what does nothing but tell: a press shows the words, too, as by touch nobody points. */
  opensByPress?: boolean
  /** One element that can be pointed at and focused. */
  children: ReactElement<{ title?: string } & Record<`data-${string}`, string | undefined>>
}

/** Filled by the KitProvider. The sign-in pages go without, to stay small, and show the browser's own tooltips. */
export const HasTips = createContext(false)

/**
 * A word about the control under the pointer. It adds to the control's own label and never replaces it. The control only
 * carries the words: one `Tips` shows them for all, so that a page full of buttons costs nothing for what nobody reads.
 */
export function Tooltip({ text, shortcut, side, align, opensByPress, children }: TooltipProps) {
  const keys = shortcut && shortcutText(shortcut)
  if (!useContext(HasTips)) return cloneElement(children, { title: keys ? `${text} (${keys})` : text })
  return cloneElement(children, {
    'data-tip': text,
    'data-tip-keys': keys,
    'data-tip-side': side,
    'data-tip-align': align,
    'data-tip-press': opensByPress ? '' : undefined,
  })
}
