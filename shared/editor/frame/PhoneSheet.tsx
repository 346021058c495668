import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { Sheet } from '~/shared/ui/Sheet'

type Props = {
  title: string
  onClose: () => void
  /** Hears how much of the screen the sheet takes, from its lower edge; 0 once it is gone. */
  onCover: (height: number) => void
  children: ReactNode
}

/** Stands within the sheet, which is not there yet when the component around it begins. */
function Measured({ onCover, children }: Pick<Props, 'onCover' | 'children'>) {
  const content = useRef<HTMLDivElement>(null)
  const tell = useEffectEvent(onCover)
  useEffect(() => {
    const sheet = content.current?.closest<HTMLElement>('[data-sheet]')
    if (!sheet) return undefined
    const sizes = new ResizeObserver(() => tell(sheet.offsetHeight))
    sizes.observe(sheet)
    return () => {
      sizes.disconnect()
      tell(0)
    }
  }, [])
  return <div ref={content}>{children}</div>
}

/** A panel over the lower part of the stage, which stays in use above it. */
export const PhoneSheet = ({ title, onClose, onCover, children }: Props) => (
  <Sheet side="bottom" isModal={false} title={title} onClose={onClose}>
    <Measured onCover={onCover}>{children}</Measured>
  </Sheet>
)
