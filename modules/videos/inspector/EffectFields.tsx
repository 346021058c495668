import {
  type AnimationMode,
  animationModes,
  type ClipEffects,
  type EffectName,
  effectNames,
  usualEffects,
} from '~/modules/videos/effects/effects'
import { changeClip } from '~/modules/videos/model/clipCommands'
import { endOf, type VideoClip } from '~/modules/videos/model/film'
import { useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Select } from '~/shared/ui/Select'
import { Slider } from '~/shared/ui/Slider'
import { Switch } from '~/shared/ui/Switch'
import { effectFields, modeNames } from './effectFields'
import { heading, section } from './sections'

const label = text('videos:step.effect', 'Effect')
const shownLength = 2000
/** What somebody switches on shall be seen. */
const begun: ClipEffects = {
  blur: { enabled: false, intensity: 60, radius: 20 },
  grain: { enabled: false, intensity: 35, size: 50, animated: true },
}

function OneEffect({ clip, name }: { clip: VideoClip; name: EffectName }) {
  const { t } = useTranslation('videos')
  const { content, player, workspaceId, run, runLive, settle } = useFilmEditor()
  const { data: swatches } = useBrandSwatches(workspaceId)
  const { sliders = [], choices, ...field } = effectFields[name]
  const effect: Record<string, unknown> = {
    enabled: false,
    ...usualEffects[name],
    ...(clip.effects?.[name] ?? begun[name]),
  }
  const change = (changes: Record<string, unknown>) => {
    const effects = { ...clip.effects, [name]: { ...effect, ...changes } } as ClipEffects
    return changeClip(content.get(), clip.id, { effects }, label)
  }
  const mode = (effect.animationMode ?? 'static') as AnimationMode
  const slider = (key: string, words: string, min = 0, max = 100) => (
    <Slider
      key={key}
      size="sm"
      label={words}
      min={min}
      max={max}
      value={Math.round(Number(effect[key] ?? 0))}
      onChange={(value) => runLive(change({ [key]: value }))}
      onCommit={settle}
    />
  )
  const isOn = effect.enabled === true
  /** What moves is seen at once. */
  const show = () => {
    const time = player.time.get()
    const from = time >= clip.startTime && time < endOf(clip) - 500 ? time : clip.startTime
    player.show(from, Math.min(endOf(clip), from + shownLength))
  }
  return (
    <div className="grid gap-3">
      <Switch
        label={t(field.label.key, field.label.english)}
        value={isOn}
        onChange={(enabled) => {
          run(change({ enabled }))
          if (enabled && name === 'glitch') show()
        }}
      />
      {isOn && (
        <div className="grid gap-3 border-s-2 ps-3 pb-2">
          {slider('intensity', t('effect.strength', 'Strength'))}
          {sliders.map((one) => slider(one.name, t(one.label.key, one.label.english), one.min, one.max))}
          {'color' in usualEffects[name] && (
            <ColorPicker
              label={t('text.color', 'Color')}
              swatches={swatches}
              value={String(effect.color)}
              onChange={(color) => runLive(change({ color }))}
              onCommit={settle}
            />
          )}
          {choices && (
            <Select
              label={t(choices.label.key, choices.label.english)}
              value={String(effect[choices.name])}
              options={Object.entries(choices.options).map(([value, one]) => ({
                value,
                label: t(one.key, one.english),
              }))}
              onChange={(value) => run(change({ [choices.name]: value }))}
            />
          )}
          <Select
            label={t('effect.movement', 'Movement')}
            value={mode}
            options={animationModes.map((value) => ({
              value,
              label: t(modeNames[value].key, modeNames[value].english),
            }))}
            onChange={(animationMode) => {
              run(change({ animationMode }))
              if (animationMode !== 'static') show()
            }}
          />
          {(mode === 'pulse' || mode === 'random') && (
            <Slider
              size="sm"
              label={t('speed', 'Speed')}
              unit="×"
              min={0.25}
              max={4}
              step={0.25}
              value={Number(effect.animationSpeed ?? 1)}
              onChange={(animationSpeed) => runLive(change({ animationSpeed }))}
              onCommit={settle}
            />
          )}
        </div>
      )}
    </div>
  )
}

/** What a film or a picture is seen through. */
export function EffectFields({ clip }: { clip: VideoClip }) {
  const { t } = useTranslation('videos')
  return (
    <div className={section}>
      <h2 className={heading}>{t('inspector.effects', 'Effects')}</h2>
      {effectNames.map((name) => (
        <OneEffect key={name} clip={clip} name={name} />
      ))}
    </div>
  )
}
