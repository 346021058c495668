import { Tooltip } from 'radix-ui'
import { useEffect, useId, useReducer } from 'react'
import { usePhysicalSide, type Side } from './sides'
import type { TooltipProps } from './Tooltip'

type Props = { control: HTMLElement; onClose: () => void }

/** The words on ink beside a control, which they describe to screen readers as well. */
export function TipBubble({ control, onClose }: Props) {
  const id = useId()
  const [, readAgain] = useReducer((count: number) => count + 1, 0)
  useEffect(() => {
    const isDescribed = control.hasAttribute('aria-describedby')
    if (!isDescribed) control.setAttribute('aria-describedby', id)
    const changes = new MutationObserver(() => (control.isConnected ? readAgain() : onClose()))
    changes.observe(document.body, { subtree: true, childList: true, attributeFilter: ['data-tip'] })
    return () => {
      changes.disconnect()
      if (!isDescribed) control.removeAttribute('aria-describedby')
    }
  }, [control, id, onClose])

  const { tip, tipKeys, tipSide, tipAlign } = control.dataset
  const { left, top, width, height } = control.getBoundingClientRect()
  return (
    <Tooltip.Provider>
      <Tooltip.Root open disableHoverableContent onOpenChange={(isOpen) => !isOpen && onClose()}>
        <Tooltip.Trigger asChild>
          <span aria-hidden className="pointer-events-none fixed" style={{ left, top, width, height }} />
        </Tooltip.Trigger>
        <Tooltip.Portal>
          <Tooltip.Content
            id={id}
            data-tip-bubble
            side={usePhysicalSide((tipSide as Side | undefined) ?? 'bottom')}
            align={tipAlign as TooltipProps['align']}
            sideOffset={6}
            collisionPadding={8}
            className="on-ink z-tooltip flex max-w-72 animate-fade items-center gap-2 rounded-sm px-2 py-1 text-xs shadow-md"
          >
            {tip}
            {tipKeys && <span className="text-muted-foreground">{tipKeys}</span>}
          </Tooltip.Content>
        </Tooltip.Portal>
      </Tooltip.Root>
    </Tooltip.Provider>
  )
}
