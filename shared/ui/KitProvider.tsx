import { Direction, Tooltip } from 'radix-ui'
import type { ReactNode } from 'react'
import { InkTooltip } from './InkTooltip'
import { TooltipOnInk, type TooltipProps } from './Tooltip'
import { useReadingDirection } from './useReadingDirection'

const drawOnInk = (tooltip: TooltipProps) => <InkTooltip {...tooltip} />

/** Stands once around all pages: menus follow the reading direction, and after one tooltip the next opens at once. */
export function KitProvider({ children }: { children: ReactNode }) {
  return (
    <Direction.Provider dir={useReadingDirection()}>
      <Tooltip.Provider delayDuration={300}>
        <TooltipOnInk value={drawOnInk}>{children}</TooltipOnInk>
      </Tooltip.Provider>
    </Direction.Provider>
  )
}
