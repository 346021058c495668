import { cloneElement, useEffect, useState, type ComponentProps, type KeyboardEvent, type ReactElement } from 'react'
import type { MenuEntry } from './menuEntries'
import type { OpenedMenu } from './OpenedMenu'
import type { Side } from './sides'

export type DropdownMenuProps = {
  /** The button that opens it. */
  trigger: ReactElement<ComponentProps<'button'> & Record<`data-${string}`, string>>
  entries: MenuEntry[]
  align?: 'start' | 'center' | 'end'
  side?: Side
  /** Only for a menu that something else opens as well; others look after themselves. */
  isOpen?: boolean
  onOpenChange?: (isOpen: boolean) => void
}

let Menu: typeof OpenedMenu | undefined

/** Fetches what menus need. A page shows their buttons before. */
export async function prepareMenus(): Promise<void> {
  Menu ??= (await import('./OpenedMenu')).OpenedMenu
}

export function DropdownMenu(props: DropdownMenuProps) {
  // A button that has the focus stays the same one until somebody opens its menu.
  const [isReady, setReady] = useState(Menu !== undefined)
  const [isAsked, setAsked] = useState(props.isOpen === true)
  const { trigger, isOpen, onOpenChange } = props
  const isWanted = isAsked || isOpen === true
  useEffect(() => {
    if (!isWanted || isReady) return
    prepareMenus().then(
      () => setReady(true),
      () => setAsked(false),
    )
  }, [isWanted, isReady])
  if (isReady && Menu) return <Menu {...props} defaultOpen={isAsked} />

  const open = () => {
    setAsked(true)
    onOpenChange?.(true)
  }
  return cloneElement(trigger, {
    'aria-haspopup': 'menu',
    'aria-expanded': false,
    'data-state': 'closed',
    onClick: open,
    onPointerEnter: () => void prepareMenus().catch(() => undefined),
    onKeyDown: (event: KeyboardEvent) => {
      if (event.key !== 'ArrowDown') return
      event.preventDefault()
      open()
    },
  })
}
