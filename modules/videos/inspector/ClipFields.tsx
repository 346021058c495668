import { changeClip, changeSpeed, trimClip } from '~/modules/videos/model/clipCommands'
import { hasSound, isDrawn, mediaKindOf, type VideoClip } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { NumberField } from '~/shared/ui/NumberField'
import { Slider } from '~/shared/ui/Slider'
import { Switch } from '~/shared/ui/Switch'
import { FilterFields } from './FilterFields'
import { PlaceFields } from './PlaceFields'
import { Held } from './Held'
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
  const { content, run, runLive, settle } = useFilmEditor()
  const change = (changes: Partial<VideoClip>) => changeClip(content.get(), clip.id, changes, label)
  const set = (changes: Partial<VideoClip>) => runLive(change(changes))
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
      <Slider
        size="sm"
        label={t('pan', 'Balance, left to right')}
        min={-100}
        initial={0}
        value={clip.pan ?? 0}
        onChange={(pan) => set({ pan })}
        onCommit={settle}
      />
      <Switch
        label={t('soundOff', 'Sound off')}
        value={clip.muted ?? false}
        onChange={(muted) => run(change({ muted }))}
      />
      {clip.type === 'audio' && (
        <Switch
          label={t('autoDuck', 'Lower the music while someone speaks')}
          value={clip.autoDuck ?? false}
          onChange={(autoDuck) => run(change({ autoDuck }))}
        />
      )}
    </div>
  )
}

export function ClipFields({ clip }: { clip: VideoClip }) {
  const hasPicture = ['video', 'image'].includes(mediaKindOf(clip))
  return (
    <>
      {clip.type === 'text' && <TextFields clip={clip} />}
      {clip.type === 'shape' && <ShapeFields clip={clip} />}
      {isDrawn(clip) && (
        <Held clip={clip} property="transform">
          <PlaceFields clip={clip} />
        </Held>
      )}
      <Held clip={clip} property={hasSound(clip) ? 'trim' : 'timing'}>
        <TimeFields clip={clip} />
      </Held>
      {hasPicture && (
        <Held clip={clip} property="filters">
          <FilterFields clip={clip} names={['brightness', 'contrast', 'sepia']} />
        </Held>
      )}
      {hasSound(clip) && (
        <Held clip={clip} property="volume">
          <SoundFields clip={clip} />
        </Held>
      )}
    </>
  )
}
