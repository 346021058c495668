/*
 * Edits the sound settings of the videos without keeping state of its own: the parent passes the
 * settings in and receives a whole new object on each change. The first checkbox governs
 * everything below it, so script, music and sounds can be edited only while the spoken text is on.
 * Music and sounds share one component, which reports its three values together, and each use maps
 * them to its own fields.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { NumberField } from '~/shared/ui/NumberField'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { AudioSettings } from './videos'

type Props = { value: AudioSettings; onChange: (settings: AudioSettings) => void }

/** What is heard in the videos: a spoken text, music and sounds. */
export function SoundFields({ value, onChange }: Props) {
  const { t } = useTranslation('videoAds')
  // Lays the changed fields over the settings of the current render. Two calls in one event would
  // start from the same old value and the second would undo the first, so fields that belong
  // together go into a single call.
  const change = (changes: Partial<AudioSettings>) => onChange({ ...value, ...changes })
  return (
    <div className="grid gap-3 sm:col-span-2">
      <Checkbox
        label={t('spoken', 'With a spoken text')}
        value={value.enabled}
        onChange={(enabled) => change({ enabled })}
      />
      {value.enabled && (
        <>
          <Textarea
            label={t('script', 'Spoken text')}
            rows={3}
            value={value.voiceover_script}
            onChange={(voiceover_script) => change({ voiceover_script })}
          />
          <Made
            label={t('music', 'With music')}
            wish={t('musicWish', 'What music')}
            example={t('musicExample', 'A calm guitar')}
            isOn={value.music_enabled}
            prompt={value.music_prompt}
            seconds={value.music_duration}
            onChange={(music_enabled, music_prompt, music_duration) =>
              change({ music_enabled, music_prompt, music_duration })
            }
          />
          <Made
            label={t('sounds', 'With sounds')}
            wish={t('soundsWish', 'What sounds')}
            example={t('soundsExample', 'A kiln door that opens')}
            isOn={value.sfx_enabled}
            prompt={value.sfx_prompt}
            seconds={value.sfx_duration}
            onChange={(sfx_enabled, sfx_prompt, sfx_duration) => change({ sfx_enabled, sfx_prompt, sfx_duration })}
          />
        </>
      )}
    </div>
  )
}

/**
 * Describes one kind of generated sound, free of the field names in AudioSettings, so that music
 * and sounds can both use it.
 */
type MadeProps = {
  label: string
  /**
   * The label of the prompt field; example is its placeholder and is never stored.
   */
  wish: string
  example: string
  isOn: boolean
  prompt: string
  seconds: number
  /**
   * Passes all three values even if one changed: typing a new prompt at 30 seconds reports true,
   * the new prompt and 30.
   */
  onChange: (isOn: boolean, prompt: string, seconds: number) => void
}

/**
 * Unticking the box hides the fields but sends prompt and seconds along unchanged, so ticking it
 * again brings both back. An emptied seconds field counts as 1, the smallest length allowed,
 * because the settings hold a number and not null.
 */
function Made({ label, wish, example, isOn, prompt, seconds, onChange }: MadeProps) {
  const { t } = useTranslation('videoAds')
  return (
    <>
      <Checkbox label={label} value={isOn} onChange={(next) => onChange(next, prompt, seconds)} />
      {isOn && (
        <div className="grid grid-cols-[1fr_6rem] gap-3">
          <TextField
            label={wish}
            placeholder={example}
            autoComplete="off"
            value={prompt}
            onChange={(next) => onChange(isOn, next, seconds)}
          />
          <NumberField
            label={t('seconds', 'Seconds')}
            min={1}
            max={300}
            decimals={0}
            value={seconds}
            onChange={(next) => onChange(isOn, prompt, next ?? 1)}
          />
        </div>
      )}
    </>
  )
}
