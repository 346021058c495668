/*
 * Offers a toolbar that steps a zoom factor up, down or back to 1, by button or by key. The factor
 * itself belongs to the caller: the bar computes the next value and hands it to onZoom, then shows
 * whatever comes back as the new prop. Callers can place their own controls before and after the
 * zoom.
 */
import { Minus, Plus } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { useShortcut } from '~/shared/ui/useShortcut'

/** How many times as large as what fits. */
const steps = [1, 1.25, 1.5, 2, 3, 4, 6, 8]

/**
 * Takes the next step above the given zoom, so 1.25 becomes 1.5 and a value between steps, such as
 * 1.1, becomes 1.25. At 8 nothing larger is found and the zoom stays.
 */
export const largerZoom = (zoom: number): number => steps.find((step) => step > zoom) ?? zoom
/**
 * Searches from the end for the nearest step below: 2 becomes 1.5, and 1 stays 1.
 */
export const smallerZoom = (zoom: number): number => steps.findLast((step) => step < zoom) ?? zoom

type Props = {
  zoom: number
  onZoom: (zoom: number) => void
  /** Before the zoom: the way through the pages. */
  start?: ReactNode
  end?: ReactNode
}

/** Makes the open file larger and smaller, from below it. */
export function ZoomBar({ zoom, onZoom, start, end }: Props) {
  const { t, i18n } = useTranslation('files')
  const bar = useRef<HTMLDivElement>(null)
  useShortcut('+', () => onZoom(largerZoom(zoom)), bar)
  useShortcut('-', () => onZoom(smallerZoom(zoom)), bar)
  useShortcut('0', () => onZoom(1), bar)
  const percent = new Intl.NumberFormat(i18n.language, { style: 'percent' }).format(zoom)
  return (
    <div
      ref={bar}
      role="toolbar"
      aria-label={t('zoom.name', 'Zoom')}
      className="on-ink absolute bottom-4 left-1/2 z-sticky flex -translate-x-1/2 items-center rounded-lg p-1 shadow-md"
    >
      {start}
      <IconButton
        icon={Minus}
        label={t('zoom.smaller', 'Smaller')}
        shortcut="-"
        tooltipSide="top"
        disabled={zoom === 1}
        onClick={() => onZoom(smallerZoom(zoom))}
      />
      <span className="tnum flex w-16 justify-center [&>button]:text-foreground">
        <Button variant="ghost" onClick={() => onZoom(1)}>
          {zoom === 1 ? t('zoom.fit', 'Fit') : percent}
        </Button>
      </span>
      <IconButton
        icon={Plus}
        label={t('zoom.larger', 'Larger')}
        shortcut="+"
        tooltipSide="top"
        disabled={zoom === steps.at(-1)}
        onClick={() => onZoom(largerZoom(zoom))}
      />
      {end}
    </div>
  )
}
