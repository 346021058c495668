import { changeClip } from '~/modules/videos/model/clipCommands'
import type { VideoClip } from '~/modules/videos/model/film'
import { type ClipAnimation, usualLength } from '~/modules/videos/motion/animations'
import { easings } from '~/modules/videos/motion/easing'
import { animationPresets, type Direction } from '~/modules/videos/motion/presets'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { Select } from '~/shared/ui/Select'
import { Slider } from '~/shared/ui/Slider'
import { easingNames } from './easingNames'
import { heading, section } from './sections'

const names: Record<string, Text> = {
  none: text('videos:animation.none', 'None'),
  fade: text('videos:animation.fade', 'Fade'),
  slide: text('videos:animation.slide', 'Slide'),
  zoom: text('videos:animation.zoom', 'Zoom'),
  blur: text('videos:animation.blur', 'Blur'),
  rotate: text('videos:animation.rotate', 'Rotate'),
  bounce: text('videos:animation.bounce', 'Bounce'),
  flip: text('videos:animation.flip', 'Flip'),
  lightSpeed: text('videos:animation.lightSpeed', 'Rush'),
  roll: text('videos:animation.roll', 'Roll'),
}
const directions: Record<Direction, Text> = {
  up: text('videos:animation.up', 'Up'),
  down: text('videos:animation.down', 'Down'),
  left: text('videos:animation.left', 'Left'),
  right: text('videos:animation.right', 'Right'),
}
const label = text('videos:step.animation', 'Animation')
/** What is seen of the clip beside its coming and going, when that is shown. */
const rest = 400

const optionsOf = <Value extends string>(texts: Record<Value, Text>, t: (key: string, english: string) => string) =>
  (Object.entries(texts) as [Value, Text][]).map(([value, name]) => ({ value, label: t(name.key, name.english) }))

function Side({ clip, side }: { clip: VideoClip; side: 'entrance' | 'exit' }) {
  const { t } = useTranslation('videos')
  const { content, player, run, runLive, settle } = useFilmEditor()
  const animation = clip.animation ?? {}
  const type = animation[`${side}Type`] ?? 'none'
  const usual = animationPresets[type]?.direction
  const duration = animation[`${side}Duration`] ?? animation.entranceDuration ?? usualLength
  const delay = animation[`${side}Delay`] ?? 0
  const change = (changes: ClipAnimation) =>
    changeClip(content.get(), clip.id, { animation: { ...animation, ...changes } }, label)
  const end = clip.startTime + clip.duration
  const show = () =>
    side === 'entrance'
      ? player.show(clip.startTime, Math.min(end, clip.startTime + delay + duration + rest))
      : player.show(Math.max(clip.startTime, end - delay - duration - rest), end)
  return (
    <div className={section}>
      <h2 className={heading}>{side === 'entrance' ? t('entrance', 'Comes in') : t('exit', 'Goes out')}</h2>
      <Select
        label={side === 'entrance' ? t('entranceKind', 'How it comes in') : t('exitKind', 'How it goes out')}
        hideLabel
        value={type}
        options={optionsOf(names, t)}
        onChange={(next) => {
          run(change({ [`${side}Type`]: next }))
          if (next !== 'none') show()
        }}
      />
      {type !== 'none' && (
        <>
          {usual && (
            <Select
              label={t('direction', 'Direction')}
              value={animation[`${side}Direction`] ?? usual}
              options={optionsOf(directions, t)}
              onChange={(direction) => run(change({ [`${side}Direction`]: direction }))}
            />
          )}
          <Slider
            size="sm"
            label={t('length', 'Length')}
            unit=" s"
            min={0.1}
            max={Math.max(0.2, Math.min(5, clip.duration / 1000))}
            step={0.1}
            value={duration / 1000}
            onChange={(seconds) => runLive(change({ [`${side}Duration`]: Math.round(seconds * 1000) }))}
            onCommit={settle}
          />
          <Slider
            size="sm"
            label={
              side === 'entrance'
                ? t('delayBefore', 'Delay before it comes in')
                : t('delayAfter', 'Gone before the end by')
            }
            unit=" s"
            min={0}
            max={Math.max(0.1, Math.min(5, clip.duration / 1000))}
            step={0.1}
            value={delay / 1000}
            onChange={(seconds) => runLive(change({ [`${side}Delay`]: Math.round(seconds * 1000) }))}
            onCommit={settle}
          />
          <Select
            label={t('pace', 'Pace')}
            value={animation[`${side}Easing`] ?? 'linear'}
            options={easings.map((value) => ({ value, label: t(easingNames[value].key, easingNames[value].english) }))}
            onChange={(easing) => run(change({ [`${side}Easing`]: easing }))}
          />
        </>
      )}
    </div>
  )
}

/** How a clip comes and goes. */
export function AnimateFields({ clip }: { clip: VideoClip }) {
  return (
    <>
      <Side clip={clip} side="entrance" />
      <Side clip={clip} side="exit" />
    </>
  )
}
