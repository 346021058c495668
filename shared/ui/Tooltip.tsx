import { cloneElement, createContext, useContext, type ReactElement } from 'react'
import { shortcutText } from './shortcut'
import type { Side } from './sides'

export type TooltipProps = {
  text: string
  /** Written as "⌘K"; shown in the words of the person's keyboard. */
  shortcut?: string
  side?: Side
  align?: 'start' | 'center' | 'end'
  open?: boolean
  defaultOpen?: boolean
  onOpenChange?: (isOpen: boolean) => void
  /** One element that can be pointed at and focused. */
  children: ReactElement<{ title?: string }>
}

/** Filled by the KitProvider. The sign-in pages go without, to stay small, and show the browser's own tooltips. */
export const TooltipOnInk = createContext<((tooltip: TooltipProps) => ReactElement) | undefined>(undefined)

/** A word about the control under the pointer. It adds to the control's own label and never replaces it. */
export function Tooltip(props: TooltipProps) {
  const drawOnInk = useContext(TooltipOnInk)
  if (drawOnInk) return drawOnInk(props)
  const { text, shortcut, children } = props
  return cloneElement(children, { title: shortcut ? `${text} (${shortcutText(shortcut)})` : text })
}
