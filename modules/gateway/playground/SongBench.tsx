/*
 * Sends a description and an optional style to the gateway and shows the lyrics that come back.
 * The attempt runs the request and hands it an abort signal, while the form's fields and the
 * result are plain state here. The same `lyrics` string is both displayed and given to the frame
 * for copying.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { generateLyrics } from '~/modules/gateway/client/gatewayClient'
import { Bench } from './Bench'
import type { BenchProps } from './models'
import { useAttempt } from './useAttempt'
import { useMissing } from './useMissing'

/** Has the text of a song written. */
export function SongBench({ settings }: BenchProps) {
  const { t } = useTranslation('gateway')
  const attempt = useAttempt()
  const [description, setDescription] = useState(() =>
    t('examples.song', 'A night shift at the kiln, and the first light in the yard'),
  )
  const [style, setStyle] = useState('')
  const [lyrics, setLyrics] = useState('')
  const write = () => {
    // Cleared before the request, so that a failed attempt does not leave the former song standing
    // as if it were the new answer. A style of blanks is sent as undefined, not as an empty
    // string.
    setLyrics('')
    void attempt.run(async (signal) =>
      setLyrics(await generateLyrics(description.trim(), style.trim() || undefined, signal)),
    )
  }
  return (
    <Bench
      attempt={attempt}
      action={t('playground.write', 'Write')}
      onSubmit={write}
      missing={useMissing(settings)}
      rests={!description.trim()}
      copied={lyrics}
      fields={
        <>
          <Textarea
            label={t('playground.about', 'What it is about')}
            rows={4}
            value={description}
            onChange={setDescription}
          />
          <TextField
            label={t('playground.style', 'Style')}
            placeholder={t('examples.style', 'Folk, slow')}
            value={style}
            onChange={setStyle}
          />
        </>
      }
    >
      <p className="text-base whitespace-pre-wrap">{lyrics}</p>
    </Bench>
  )
}
