import { lateOverlay, type OverlayProps } from './lateOverlay'
import type { MenuEntry } from './menuEntries'
import type { Side } from './sides'

export type DropdownMenuProps = OverlayProps & {
  entries: MenuEntry[]
  align?: 'start' | 'center' | 'end'
  side?: Side
}

export const DropdownMenu = lateOverlay<DropdownMenuProps>(
  'menu',
  async () => (await import('./OpenedMenu')).OpenedMenu,
)
