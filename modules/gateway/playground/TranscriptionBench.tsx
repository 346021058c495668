/*
 * Turns speech into text in two ways that share one attempt, one language, one choice about
 * speakers and one result. A chosen file is sent whole and its text arrives at once. The
 * microphone is streamed over a socket instead: finished passages are added to `text`, while the
 * passage still being recognised sits in `heard` and is shown greyed behind it.
 */
import { Mic } from 'lucide-react'
import { useState } from 'react'
import { readSamples } from '~/modules/meetings/services/words/speechFeed'
import { openSpeechSocket } from '~/modules/meetings/services/words/speechSocket'
import { languageOptions } from '~/packages/core/languages/languageOptions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { FileDrop } from '~/shared/ui/FileDrop'
import { Select } from '~/shared/ui/Select'
import { buildLiveSttUrl, inOwnWords, transcribeSpeechFile } from '~/modules/gateway/client/gatewayClient'
import { Bench } from './Bench'
import type { BenchProps } from './models'
import { useAttempt } from './useAttempt'
import { useMissing } from './useMissing'

/** Writes down what is said in a recording, or into the microphone while somebody speaks. */
export function TranscriptionBench({ settings }: BenchProps) {
  const { t, i18n } = useTranslation('gateway')
  const attempt = useAttempt()
  // Kept in a variable because both ways in depend on it: the form's own action and the button for
  // the microphone.
  const missing = useMissing(settings)
  const [file, setFile] = useState<File>()
  // Cuts a regional tag down to its language, so 'de-AT' begins as 'de'.
  const [language, setLanguage] = useState(i18n.language.slice(0, 2))
  const [isWithVoices, setWithVoices] = useState(false)
  const [text, setText] = useState('')
  const [heard, setHeard] = useState('')

  const transcribe = () => {
    if (!file) return
    setText('')
    void attempt.run(
      async (signal) => {
        const said = await transcribeSpeechFile(file, { language_code: language, diarize: isWithVoices }, signal)
        setText(said.text ?? '')
      },
      { failure: t('i18n.sttFailed', 'The recording could not be transcribed') },
    )
  }

  /** Goes on until somebody stops it, or the line is lost. */
  const listen = () => {
    setText('')
    void attempt.run(
      async (signal) => {
        // Waits for as long as the browser asks for permission, and rejects if it is refused,
        // which ends the attempt before a socket is opened.
        const media = await navigator.mediaDevices.getUserMedia({ audio: true })
        const [track] = media.getAudioTracks()
        // The attempt may have been aborted during that wait. An abort event that has already
        // fired does not reach a listener added later, so the microphone has to be released here.
        if (!track || signal.aborted) return media.getTracks().forEach((one) => one.stop())
        // Keeps the attempt running for as long as the line is open: an abort resolves it, a lost
        // line rejects it.
        await new Promise<void>((resolve, reject) => {
          const address = buildLiveSttUrl({ languageCode: language, diarize: isWithVoices, audioFormat: 'pcm_16000' })
          const socket = openSpeechSocket(
            address,
            ({ text: words, isFinal }) => {
              // Each interim result replaces the one before it. A final one empties `heard` and is
              // appended: '' and 'Good' give 'Good', then 'morning' gives 'Good morning', the trim
              // removing the leading space of the first.
              setHeard(isFinal ? '' : words)
              if (isFinal) setText((before) => `${before} ${words}`.trim())
            },
            (problem) => {
              const lost = t('playground.lineLost', 'The connection to the provider was lost. Try again.')
              // `stop` is declared further down, so this callback may only run after that line has
              // been reached; calling it while the socket is still being opened would throw.
              stop(() => void inOwnWords(problem || lost).then((words) => reject(new Error(words))))
            },
          )
          const stopReading = readSamples(track, socket.send)
          // The one way out for both endings. Reading stops before the socket closes, so no
          // samples are sent into a closed line, and the promise is settled last, once the
          // microphone is off and the unfinished words are gone.
          const stop = (then: () => void) => {
            stopReading()
            socket.close()
            track.stop()
            setHeard('')
            then()
          }
          signal.addEventListener('abort', () => stop(resolve), { once: true })
        })
      },
      { begins: 'streaming', ends: 'complete', failure: t('i18n.sttFailed', 'The recording could not be transcribed') },
    )
  }
  return (
    <Bench
      attempt={attempt}
      action={t('playground.transcribe', 'Transcribe')}
      onSubmit={transcribe}
      missing={missing}
      rests={!file}
      copied={text}
      beside={
        <Button icon={Mic} disabled={Boolean(missing) || attempt.isBusy} onClick={listen}>
          {t('playground.speakNow', 'Record yourself')}
        </Button>
      }
      fields={
        <>
          <FileDrop
            label={t('playground.recording', 'Recording')}
            accept="audio/*,video/*"
            maxBytes={(settings?.limits.recordingMegabytes ?? 36) * 1_000_000}
            onFiles={([chosen]) => setFile(chosen)}
            uploads={file && [{ id: file.name, name: file.name }]}
            onRemove={() => setFile(undefined)}
          />
          <Select
            label={t('playground.language', 'Language')}
            options={languageOptions(i18n.language)}
            value={language}
            onChange={setLanguage}
          />
          <Checkbox
            label={t('playground.voices', 'Tell speakers apart')}
            value={isWithVoices}
            onChange={setWithVoices}
          />
        </>
      }
    >
      <p className="text-base whitespace-pre-wrap" aria-live="polite">
        {text} <span className="text-muted-foreground">{heard}</span>
      </p>
    </Bench>
  )
}
