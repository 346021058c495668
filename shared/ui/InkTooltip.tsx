import { Tooltip as Primitive } from 'radix-ui'
import { useState, type FocusEvent } from 'react'
import { shortcutText } from './shortcut'
import { usePhysicalSide } from './sides'
import type { TooltipProps } from './Tooltip'
import { useLingeringOpen } from './useLingeringOpen'

export function InkTooltip(props: TooltipProps) {
  const [isTouched] = useState(() => window.matchMedia('(hover: none)').matches)
  return isTouched && props.open === undefined ? <LingeringTip {...props} /> : <Tip {...props} />
}

function LingeringTip(props: TooltipProps) {
  const [isOpen, requestOpen] = useLingeringOpen(props)
  return <Tip {...props} open={isOpen} onOpenChange={requestOpen} disableHoverableContent />
}

function Tip({
  text,
  shortcut,
  side = 'bottom',
  align,
  children,
  ...root
}: TooltipProps & { disableHoverableContent?: boolean }) {
  const physicalSide = usePhysicalSide(side)
  return (
    <Primitive.Root {...root}>
      <Primitive.Trigger asChild onFocus={stayClosedOnReturn}>
        {children}
      </Primitive.Trigger>
      <Primitive.Portal>
        <Primitive.Content
          side={physicalSide}
          align={align}
          sideOffset={6}
          collisionPadding={8}
          className="on-ink z-tooltip flex max-w-72 animate-fade items-center gap-2 rounded-sm px-2 py-1 text-xs shadow-md"
        >
          {text}
          {shortcut && <span className="text-muted-foreground">{shortcutText(shortcut)}</span>}
        </Primitive.Content>
      </Primitive.Portal>
    </Primitive.Root>
  )
}

/** Focus that returns to a button when its menu or dialog closes is no wish to read about the button. */
function stayClosedOnReturn(event: FocusEvent) {
  const { target, relatedTarget: before } = event
  const isOnTheWay = before instanceof Element && (!before.closest('[role="menu"]') || target.closest('[role="menu"]'))
  if (!isOnTheWay || !target.matches(':focus-visible')) event.preventDefault()
}
