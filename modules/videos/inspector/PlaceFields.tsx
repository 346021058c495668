import { Diamond } from 'lucide-react'
import { findSubject } from '~/modules/videos/effects/findSubjects'
import { changeClip } from '~/modules/videos/model/clipCommands'
import { type VideoClip, wholePicture } from '~/modules/videos/model/film'
import { keyframeAt, toggleKeyframe, withValues } from '~/modules/videos/model/keyframeCommands'
import { type MovedProperty, valueAt } from '~/modules/videos/playing/sceneAt'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useShownTime } from '~/modules/videos/screen/useShownTime'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Slider } from '~/shared/ui/Slider'
import { heading, section } from './sections'

const label = text('videos:step.place', 'Place and size')

type Field = { property: MovedProperty; label: string; unit: string; min?: number; max?: number }

/** Where the clip stands in the picture. A diamond sets a keyframe at the playhead, or takes it away. */
export function PlaceFields({ clip }: { clip: VideoClip }) {
  const { t } = useTranslation('videos')
  const { content, files, player, run, runLive, settle } = useFilmEditor()
  const time = useShownTime()
  const place = clip.transform ?? wholePicture
  /** The middle is what people see of a place. */
  const offset = { x: place.width / 2, y: place.height / 2, scale: 0, rotation: 0, opacity: 0 }
  const factor = (property: MovedProperty) => (property === 'scale' ? 100 : 1)
  const fields: Field[] = [
    { property: 'x', label: t('place.x', 'X'), unit: '%' },
    { property: 'y', label: t('place.y', 'Y'), unit: '%' },
    { property: 'scale', label: t('place.size', 'Size'), unit: '%', min: 1, max: 1000 },
    { property: 'rotation', label: t('place.angle', 'Angle'), unit: '°' },
    { property: 'opacity', label: t('place.opacity', 'Opacity'), unit: '%', min: 0, max: 100 },
  ]
  const set = (property: MovedProperty, shown: number) => {
    const value = shown / factor(property) - offset[property]
    const { transform, opacity, keyframeTracks } = withValues(clip, { [property]: value }, player.time.get())
    runLive(changeClip(content.get(), clip.id, { transform, opacity, keyframeTracks }, label))
  }
  const fit = async (fitMode: VideoClip['fitMode']) => {
    const isCutOff = fitMode === 'cover' && !clip.focalPoint
    const focalPoint = isCutOff ? await findSubject(clip, files) : clip.focalPoint
    run(changeClip(content.get(), clip.id, { fitMode, focalPoint }, label))
  }
  const focus = clip.focalPoint ?? { x: 50, y: 50 }
  return (
    <div className={section}>
      <h2 className={heading}>{t('place.title', 'Place and size')}</h2>
      <div className="grid grid-cols-2 gap-2">
        {fields.map(({ property, ...field }) => {
          const isSet = keyframeAt(clip, property, time) !== undefined
          return (
            <div key={property} className="relative">
              <NumberField
                {...field}
                inset
                size="sm"
                decimals={0}
                value={Math.round((valueAt(clip, property, time) + offset[property]) * factor(property))}
                onChange={(value) => value !== null && set(property, value)}
                onCommit={settle}
              />
              <button
                type="button"
                aria-pressed={isSet}
                aria-label={t('keyframeFor', 'Keyframe for {{name}}', { name: field.label })}
                onClick={() => run(toggleKeyframe(content.get(), clip.id, property, player.time.get()))}
                className="absolute inset-y-0 end-0 flex w-7 items-center justify-center text-muted-foreground hover:text-foreground aria-pressed:text-primary-text"
              >
                <Diamond size={12} fill={isSet ? 'currentColor' : 'none'} aria-hidden />
              </button>
            </div>
          )
        })}
      </div>
      {(clip.type === 'video' || clip.type === 'image') && (
        <SegmentedRadioGroup
          label={t('place.fit', 'How it fills its place')}
          hideLabel
          size="sm"
          value={clip.fitMode ?? 'contain'}
          onChange={(fitMode) => void fit(fitMode)}
          options={[
            { value: 'contain', label: t('place.whole', 'All of it') },
            { value: 'cover', label: t('place.filled', 'Filled') },
          ]}
        />
      )}
      {clip.fitMode === 'cover' &&
        (['x', 'y'] as const).map((side) => (
          <Slider
            key={side}
            size="sm"
            label={side === 'x' ? t('place.partAcross', 'Part across') : t('place.partDown', 'Part down')}
            unit="%"
            value={Math.round(focus[side])}
            onChange={(value) =>
              runLive(changeClip(content.get(), clip.id, { focalPoint: { ...focus, [side]: value } }, label))
            }
            onCommit={settle}
          />
        ))}
    </div>
  )
}
