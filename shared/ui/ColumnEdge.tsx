import { useRef, type PointerEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { narrowest } from './tableColumns'

type Props = {
  /** Without a width it is the usual one again. */
  onWidth: (width?: number) => void
  /** Told once it has been pulled, where each width on the way is not worth keeping. */
  onEnd?: () => void
}

const step = 16

/** The edge of a column, by which it is pulled wider or narrower. Arrows do the same, a double click takes it back. */
export function ColumnEdge({ onWidth, onEnd }: Props) {
  const { t } = useTranslation('common')
  const pull = useRef<{ from: number; width: number; direction: number }>(undefined)
  const widthAt = (edge: Element) => edge.parentElement!.getBoundingClientRect().width
  const directionAt = (edge: Element) => (getComputedStyle(edge).direction === 'rtl' ? -1 : 1)
  const begin = (event: PointerEvent<HTMLElement>) => {
    const edge = event.currentTarget
    edge.setPointerCapture(event.pointerId)
    pull.current = { from: event.clientX, width: widthAt(edge), direction: directionAt(edge) }
  }
  const end = ({ clientX }: PointerEvent) => {
    if (pull.current && pull.current.from !== clientX) onEnd?.()
    pull.current = undefined
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- a separator that can be moved is a control
    <hr
      aria-orientation="vertical"
      aria-label={t('columnWidth', 'Column width')}
      aria-valuemin={narrowest}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- as above
      tabIndex={0}
      onPointerDown={begin}
      onPointerMove={({ clientX }) => {
        const { from, width, direction } = pull.current ?? {}
        if (from !== undefined) onWidth(width! + (clientX - from) * direction!)
      }}
      onPointerUp={end}
      onPointerCancel={end}
      onDoubleClick={() => onWidth()}
      onKeyDown={(event) => {
        if (event.key !== 'ArrowLeft' && event.key !== 'ArrowRight') return
        event.preventDefault()
        event.stopPropagation()
        const edge = event.currentTarget
        onWidth(widthAt(edge) + (event.key === 'ArrowRight' ? step : -step) * directionAt(edge))
      }}
      onBlur={onEnd}
      className="absolute inset-y-0 end-0 m-0 h-full w-2 cursor-col-resize touch-none border-0 border-e border-transparent hover:border-primary focus-visible:border-primary"
    />
  )
}
