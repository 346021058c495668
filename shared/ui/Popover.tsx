import type { ReactNode } from 'react'
import { lateOverlay, type OverlayProps } from './lateOverlay'
import type { Side } from './sides'

export type PopoverProps = OverlayProps & {
  /** What it is about, for screen readers. */
  label: string
  align?: 'start' | 'center' | 'end'
  side?: Side
  /** It begins in its first field, though other things stand before that. */
  startsInField?: boolean
  /** As wide as what stands in it. */
  isWide?: boolean
  /** A function receives what closes the popover. */
  children: ReactNode | ((close: () => void) => ReactNode)
}

export const Popover = lateOverlay<PopoverProps>('dialog', async () => (await import('./OpenedPopover')).OpenedPopover)
