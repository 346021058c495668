/*
 * Turns a text into sound through the gateway and offers the result in an audio player. Submitting
 * drops the former sound, sends the form's values within an attempt, and wraps the returned bytes
 * in an object URL. That URL is the one piece of state that holds a browser resource, so an effect
 * is bound to it and releases it. The voice comes either from a fixed list or from a typed name,
 * depending on a checkbox.
 */
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Select } from '~/shared/ui/Select'
import { Slider } from '~/shared/ui/Slider'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { synthesizeSpeech } from '~/modules/gateway/client/gatewayClient'
import { Bench } from './Bench'
import { type BenchProps, modelsFor } from './models'
import { useAttempt } from './useAttempt'
import { useMissing } from './useMissing'

const voices = ['alloy', 'ash', 'coral', 'echo', 'nova', 'sage', 'shimmer']
/**
 * Serves three times: as the first choice in the list, as the placeholder of the name field, and
 * as what is sent when that field is left blank.
 */
const defaultVoice = 'alloy'
const formats = ['mp3', 'wav', 'opus', 'aac', 'flac']

/** Has a text spoken, and plays it. */
export function SpeechBench({ settings }: BenchProps) {
  const { t } = useTranslation('gateway')
  const attempt = useAttempt()
  const models = modelsFor(settings, 'speech')
  // Empty means that nobody has chosen yet. The settings may come after the first render, so the
  // first model cannot be stored as initial state; it is worked out on each render below.
  const [model, setModel] = useState('')
  const [input, setInput] = useState(() =>
    t('examples.speech', 'Good morning. The kiln is at 1,240 degrees and will cool until noon.'),
  )
  const [voice, setVoice] = useState(defaultVoice)
  const [isNamed, setNamed] = useState(false)
  const [name, setName] = useState('')
  const [format, setFormat] = useState('mp3')
  const [speed, setSpeed] = useState(1)
  const [address, setAddress] = useState<string>()
  // The sound stays in memory until there is another one.
  useEffect(() => {
    // React runs this cleanup when the address changes and when the form unmounts. Without it the
    // browser would hold each blob until the page is closed.
    if (address) return () => URL.revokeObjectURL(address)
  }, [address])
  const chosen = model || models[0]?.value

  const submitSpeech = () => {
    // A text of blanks or an empty list of models ends it here, before the old sound is dropped.
    // Past this point TypeScript knows that `chosen` is a string.
    if (!input.trim() || !chosen) return
    setAddress(undefined)
    void attempt.run(
      async (signal) => {
        // With the checkbox on, a name of '  ' becomes 'alloy' and ' Maya ' becomes 'Maya'; with
        // it off, the name is ignored, though it stays in the state for when the box is ticked
        // again.
        const spoken = isNamed ? name.trim() || defaultVoice : voice
        const wish = { model: chosen, input, voice: spoken, response_format: format, speed }
        setAddress(URL.createObjectURL(await (await synthesizeSpeech(wish, signal)).blob()))
      },
      { failure: t('i18n.ttsFailed', 'TTS failed') },
    )
  }
  return (
    <Bench
      attempt={attempt}
      action={t('playground.speak', 'Speak')}
      onSubmit={submitSpeech}
      missing={useMissing(settings, 'speech')}
      rests={!input.trim()}
      fields={
        <>
          <Select label={t('playground.model', 'Model')} options={models} value={chosen} onChange={setModel} />
          <Textarea label={t('playground.text', 'Text')} rows={6} value={input} onChange={setInput} />
          {isNamed ? (
            <TextField
              label={t('playground.voice', 'Voice')}
              placeholder={defaultVoice}
              value={name}
              onChange={setName}
            />
          ) : (
            <Select
              label={t('playground.voice', 'Voice')}
              options={voices.map((one) => ({ value: one, label: one }))}
              value={voice}
              onChange={setVoice}
            />
          )}
          <Checkbox
            label={t('playground.otherVoice', 'Another voice, by its name')}
            value={isNamed}
            onChange={setNamed}
          />
          <Select
            label={t('playground.format', 'Format')}
            options={formats.map((one) => ({ value: one, label: one.toUpperCase() }))}
            value={format}
            onChange={setFormat}
          />
          <Slider
            label={t('playground.speed', 'Speed')}
            min={0.25}
            max={4}
            step={0.25}
            value={speed}
            onChange={setSpeed}
          />
        </>
      }
    >
      {address && (
        // What is said stands in the form.
        // oxlint-disable-next-line jsx-a11y/media-has-caption
        <audio controls src={address} className="w-full" aria-label={t('playground.sound', 'The spoken text')} />
      )}
    </Bench>
  )
}
