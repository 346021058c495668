import {
  cloneElement,
  createElement,
  useEffect,
  useState,
  type ComponentProps,
  type ComponentType,
  type KeyboardEvent,
  type ReactElement,
} from 'react'

export type OverlayProps = {
  /** The button that opens it. */
  trigger: ReactElement<ComponentProps<'button'> & Record<`data-${string}`, string>>
  /** Only for one that something else opens as well; others look after themselves. */
  isOpen?: boolean
  onOpenChange?: (isOpen: boolean) => void
}

/** Given to what opens: somebody has pressed the button already. */
export type Opened<Props extends OverlayProps> = Props & { defaultOpen?: boolean }

/** A menu or a popover that is fetched when it is wanted: a page shows its button before. `prepare` fetches it ahead. */
export function lateOverlay<Props extends OverlayProps>(
  role: 'menu' | 'dialog',
  load: () => Promise<ComponentType<Opened<Props>>>,
): ComponentType<Props> & { prepare: () => Promise<void> } {
  let Overlay: ComponentType<Opened<Props>> | undefined
  const prepare = async () => {
    Overlay ??= await load()
  }

  function LateOverlay(props: Props) {
    // A button that has the focus stays the same one until somebody opens it.
    const [isReady, setReady] = useState(Overlay !== undefined)
    const [isAsked, setAsked] = useState(props.isOpen === true)
    const { trigger, isOpen, onOpenChange } = props
    const isWanted = isAsked || isOpen === true
    useEffect(() => {
      if (!isWanted || isReady) return
      prepare().then(
        () => setReady(true),
        () => setAsked(false),
      )
    }, [isWanted, isReady])
    if (isReady && Overlay) return createElement(Overlay, { ...props, defaultOpen: isAsked })

    const open = () => {
      setAsked(true)
      onOpenChange?.(true)
    }
    return cloneElement(trigger, {
      'aria-haspopup': role,
      'aria-expanded': false,
      'data-state': 'closed',
      onClick: open,
      onPointerEnter: () => void prepare().catch(() => undefined),
      onKeyDown: (event: KeyboardEvent) => {
        if (role !== 'menu' || event.key !== 'ArrowDown') return
        event.preventDefault()
        open()
      },
    })
  }
  return Object.assign(LateOverlay, { prepare })
}
