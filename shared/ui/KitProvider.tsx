import { Direction, Tooltip } from 'radix-ui'
import { useSyncExternalStore, type ReactNode } from 'react'
import { InkTooltip } from './InkTooltip'
import { TooltipOnInk, type TooltipProps } from './Tooltip'

const root = document.documentElement

function watchDirection(onChange: () => void) {
  const observer = new MutationObserver(onChange)
  observer.observe(root, { attributeFilter: ['dir'] })
  return () => observer.disconnect()
}

const drawOnInk = (tooltip: TooltipProps) => <InkTooltip {...tooltip} />

/** Stands once around all pages: menus follow the reading direction, and after one tooltip the next opens at once. */
export function KitProvider({ children }: { children: ReactNode }) {
  const direction = useSyncExternalStore(watchDirection, () => (root.dir === 'rtl' ? 'rtl' : 'ltr'))
  return (
    <Direction.Provider dir={direction}>
      <Tooltip.Provider delayDuration={300}>
        <TooltipOnInk value={drawOnInk}>{children}</TooltipOnInk>
      </Tooltip.Provider>
    </Direction.Provider>
  )
}
