import { RotateCcw } from 'lucide-react'
import { changeClip } from '~/modules/videos/model/clipCommands'
import type { VideoClip } from '~/modules/videos/model/film'
import { type ClipFilters, neutralOf } from '~/modules/videos/motion/filters'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { IconButton } from '~/shared/ui/IconButton'
import { Slider } from '~/shared/ui/Slider'
import { heading, section } from './sections'

type Filter = keyof ClipFilters
/** Shown as the difference from what the picture is like by itself. */
const fields: Record<Filter, { label: Text; min: number; max: number }> = {
  brightness: { label: text('videos:filter.brightness', 'Brightness'), min: -100, max: 100 },
  contrast: { label: text('videos:filter.contrast', 'Contrast'), min: -100, max: 100 },
  saturation: { label: text('videos:filter.saturation', 'Saturation'), min: -100, max: 100 },
  sepia: { label: text('videos:filter.warmth', 'Warmth'), min: 0, max: 100 },
  hue: { label: text('videos:filter.hue', 'Hue'), min: -180, max: 180 },
  grayscale: { label: text('videos:filter.grayscale', 'Gray'), min: 0, max: 100 },
  blur: { label: text('videos:filter.blur', 'Blur'), min: 0, max: 40 },
}
const label = text('videos:step.filter', 'Filter')

export function FilterFields({ clip, names }: { clip: VideoClip; names: Filter[] }) {
  const { t } = useTranslation('videos')
  const { content, run, runLive, settle } = useFilmEditor()
  const filters = clip.filters ?? {}
  const isChanged = names.some((name) => (filters[name] ?? neutralOf(name)) !== neutralOf(name))
  const reset = () => {
    const left = Object.entries(filters).filter(([name]) => !names.includes(name as Filter))
    run(changeClip(content.get(), clip.id, { filters: Object.fromEntries(left) }, label))
  }
  return (
    <div className={section}>
      <div className="flex h-6 items-center justify-between">
        <h2 className={heading}>{t('filters', 'Filters')}</h2>
        {isChanged && (
          <IconButton size="sm" icon={RotateCcw} label={t('resetFilters', 'Reset filters')} onClick={reset} />
        )}
      </div>
      {names.map((name) => {
        const field = fields[name]
        const neutral = neutralOf(name)
        return (
          <Slider
            key={name}
            size="sm"
            label={t(field.label.key, field.label.english)}
            min={field.min}
            max={field.max}
            value={(filters[name] ?? neutral) - neutral}
            onChange={(value) =>
              runLive(changeClip(content.get(), clip.id, { filters: { ...filters, [name]: value + neutral } }, label))
            }
            onCommit={settle}
          />
        )
      })}
    </div>
  )
}
