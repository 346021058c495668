/*
 * Shows live figures about the editor's speed and its memory for images. Measuring is switched on
 * while the panel is mounted; a timer then copies a snapshot into state, and each copy renders the
 * rows anew. Numbers and sizes are written in the user's language.
 */
import { X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { enableMetrics, metricsSnapshot } from '~/modules/photos/metrics/metrics'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { IconButton } from '~/shared/ui/IconButton'

/**
 * In milliseconds, so the figures change twice a second.
 */
const every = 500

/** How quick the editor is just now, over the stage. */
export function SpeedPanel({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation('photos')
  // The function itself is passed, so React calls it for the first render alone.
  const [now, setNow] = useState(metricsSnapshot)
  useEffect(() => {
    enableMetrics(true)
    const timer = setInterval(() => setNow(metricsSnapshot()), every)
    return () => {
      // The timer has to stop with the panel, or it would go on setting state.
      clearInterval(timer)
      enableMetrics(false)
    }
  }, [])
  // One decimal at most: 16.667 is written as 16.7 in English.
  const number = new Intl.NumberFormat(i18n.language, { maximumFractionDigits: 1 })
  const time = (milliseconds: number) => t('speed.ms', '{{time}} ms', { time: number.format(milliseconds) })
  // A gauge that has not been reported counts as 0, so the sum stays a number.
  const bytes = ['mem.canvasBytes', 'mem.decodedImageBytes', 'mem.layerCacheBytes'].reduce(
    (sum, name) => sum + (now.gauges[name] ?? 0),
    0,
  )
  // There may be no such timing yet; the row then shows 0.
  const drawing = now.timings.find(({ name }) => name === 'compositor.renderLayers')
  const rows = [
    [t('speed.frames', 'Frames in the last second'), number.format(now.fps)],
    [t('speed.frame', 'Last frame'), time(now.frameTimeMs)],
    [t('speed.slowest', 'Slowest frames'), time(now.p95FrameMs)],
    [t('speed.drawing', 'Drawing the layers'), time(drawing?.avgMs ?? 0)],
    [t('speed.memory', 'Memory for images'), writeBytes(bytes, i18n.language)],
    [t('speed.blocked', 'Longest wait'), time(now.longestTaskMs)],
  ]
  return (
    <section
      aria-label={t('speed.title', 'Editor speed')}
      className="absolute end-4 top-4 z-sticky w-72 rounded-lg border bg-card shadow-md"
    >
      <div className="flex h-10 items-center ps-4 pe-2">
        <h2 className="flex-1 text-sm font-semibold">{t('speed.title', 'Editor speed')}</h2>
        <IconButton size="sm" icon={X} label={t('common:close', 'Close')} onClick={onClose} />
      </div>
      <dl className="grid grid-cols-[1fr_auto] gap-y-1.5 px-4 pb-4 text-sm">
        {rows.map(([name, value]) => (
          <div key={name} className="contents">
            <dt className="text-muted-foreground">{name}</dt>
            <dd className="tnum text-end">{value}</dd>
          </div>
        ))}
      </dl>
    </section>
  )
}
