import { changeClip, changeSpeed, trimClip } from '~/modules/videos/model/clipCommands'
import { hasSound, isDrawn, mediaKindOf, type VideoClip } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { NumberField } from '~/shared/ui/NumberField'
import { Slider } from '~/shared/ui/Slider'
import { FilterFields } from './FilterFields'
import { PlaceFields } from './PlaceFields'
import { heading, section } from './sections'
import { ShapeFields } from './ShapeFields'
import { TextFields } from './TextFields'

export function TimeFields({ clip }: { clip: VideoClip }) {
  const { t } = useTranslation('videos')
  const { content, run } = useFilmEditor()
  return (
    <div className={section}>
      <h2 className={heading}>{t('time', 'Time')}</h2>
      <div className="grid grid-cols-2 gap-2">
        <NumberField
          label={t('length', 'Length')}
          inset
          size="sm"
          unit=" s"
          min={0.1}
          step={0.1}
          value={clip.duration / 1000}
          onChange={(value) => value && run(trimClip(content.get(), clip.id, 'end', clip.startTime + value * 1000))}
        />
        {hasSound(clip) && (
          <NumberField
            label={t('speed', 'Speed')}
            inset
            size="sm"
            unit="×"
            min={0.25}
            max={4}
            step={0.25}
            value={clip.playbackRate ?? 1}
            onChange={(value) => value && run(changeSpeed(content.get(), clip.id, value))}
          />
        )}
      </div>
    </div>
  )
}

const label = text('videos:step.sound', 'Sound')

export function SoundFields({ clip }: { clip: VideoClip }) {
  const { t } = useTranslation('videos')
  const { content, runLive, settle } = useFilmEditor()
  const set = (changes: Partial<VideoClip>) => runLive(changeClip(content.get(), clip.id, changes, label))
  const longest = Math.min(10, clip.duration / 2000)
  return (
    <div className={section}>
      <h2 className={heading}>{t('sound', 'Sound')}</h2>
      <Slider
        size="sm"
        label={t('volume', 'Volume')}
        unit="%"
        value={clip.volume ?? 100}
        onChange={(volume) => set({ volume })}
        onCommit={settle}
      />
      {(['fadeIn', 'fadeOut'] as const).map((side) => (
        <Slider
          key={side}
          size="sm"
          label={side === 'fadeIn' ? t('fadeIn', 'Fade in') : t('fadeOut', 'Fade out')}
          unit=" s"
          max={longest}
          step={0.1}
          value={(clip[side] ?? 0) / 1000}
          onChange={(value) => set({ [side]: Math.round(value * 1000) })}
          onCommit={settle}
        />
      ))}
    </div>
  )
}

export function ClipFields({ clip }: { clip: VideoClip }) {
  const hasPicture = ['video', 'image'].includes(mediaKindOf(clip))
  return (
    <>
      {clip.type === 'text' && <TextFields clip={clip} />}
      {clip.type === 'shape' && <ShapeFields clip={clip} />}
      {isDrawn(clip) && <PlaceFields clip={clip} />}
      <TimeFields clip={clip} />
      {hasPicture && <FilterFields clip={clip} names={['brightness', 'contrast', 'sepia']} />}
      {hasSound(clip) && <SoundFields clip={clip} />}
    </>
  )
}
