/*
 * Sends texts to an embeddings model and lists the start of each vector beside its text.
 * submitEmbedding gathers the fields into one request, and the answer is stored together with the
 * texts that were sent, because rows are matched by position alone. The table reads only this
 * stored pair, so typing in the form afterwards does not change it. Encoding decides whether a
 * vector arrives as numbers or as one string, and `write` handles both.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { createEmbeddings, type Embeddings } from '~/modules/gateway/client/gatewayClient'
import { Bench } from './Bench'
import { type BenchProps, modelsFor } from './models'
import { embeddingInput, wholeNumber } from './requests'
import { useAttempt } from './useAttempt'
import { useMissing } from './useMissing'

/** So many values of each text are shown. The copy holds all. */
const shown = 6

/** Texts as numbers. */
export function EmbeddingsBench({ settings }: BenchProps) {
  const { t, i18n } = useTranslation('gateway')
  const attempt = useAttempt()
  const models = modelsFor(settings, 'embeddings')
  const [model, setModel] = useState('')
  const [input, setInput] = useState(() => t('examples.texts', 'Blue glaze\nCobalt glaze\nInvoice of March'))
  const [isByLine, setByLine] = useState(true)
  // Kept as typed; wholeNumber reads it on submit.
  const [dimensions, setDimensions] = useState('')
  const [encoding, setEncoding] = useState('float')
  // One state for both, so that an answer cannot stand beside the texts of another request.
  const [result, setResult] = useState<{ answer: Embeddings; texts: string[] }>()
  // An empty `model` means that nobody has chosen yet, and the first of the list stands in, even
  // if the list arrives later. With no models this is undefined.
  const chosen = model || models[0]?.value

  const submitEmbedding = () => {
    // Also narrows `chosen` to a string for the request below.
    if (!input.trim() || !chosen) return
    // A failed attempt would otherwise leave the old table standing under its error.
    setResult(undefined)
    const wanted = wholeNumber(dimensions)
    // Built before the attempt starts, so the texts kept with the answer are the very ones that
    // were sent.
    const wish = { model: chosen, input: embeddingInput(input, isByLine), encoding_format: encoding }
    void attempt.run(
      async (signal) => {
        // Where `wanted` is undefined or 0 the spread adds nothing, and the request carries no
        // `dimensions` at all.
        const answer = await createEmbeddings({ ...wish, ...(wanted && { dimensions: wanted }) }, signal)
        // The input is one string or a list of them, and wrapping then flattening makes a list of
        // either: 'a' becomes ['a'], and ['a', 'b'] stays as it is.
        setResult({ answer, texts: [wish.input].flat() })
      },
      { failure: t('i18n.embeddingFailed', 'Embedding failed') },
    )
  }
  // A string is cut to its first 40 characters. Numbers are rounded for show, so 0.123456 reads
  // 0.1235 in English, and a missing vector gives an empty cell.
  const write = (values: number[] | string | undefined) =>
    typeof values === 'string'
      ? `${values.slice(0, 40)}…`
      : (values ?? [])
          .slice(0, shown)
          .map((value) => value.toLocaleString(i18n.language, { maximumFractionDigits: 4 }))
          .join('  ')
  return (
    <Bench
      attempt={attempt}
      action={t('playground.embed', 'Embed')}
      onSubmit={submitEmbedding}
      missing={useMissing(settings, 'embeddings')}
      rests={!input.trim()}
      copied={result && JSON.stringify(result.answer, null, 2)}
      fields={
        <>
          <Select label={t('playground.model', 'Model')} options={models} value={chosen} onChange={setModel} />
          <Textarea label={t('playground.texts', 'Texts')} rows={6} value={input} onChange={setInput} />
          <Checkbox label={t('playground.byLine', 'Each line by itself')} value={isByLine} onChange={setByLine} />
          <TextField
            label={t('playground.dimensions', 'Dimensions')}
            placeholder={t('playground.usualNumber', 'Default')}
            inputMode="numeric"
            value={dimensions}
            onChange={setDimensions}
          />
          <Select
            label={t('playground.encoding', 'Encoding')}
            options={[
              { value: 'float', label: t('playground.numbers', 'Numbers') },
              { value: 'base64', label: 'Base64' },
            ]}
            value={encoding}
            onChange={setEncoding}
          />
        </>
      }
    >
      {result?.answer.data && (
        <table className="w-full text-sm">
          <thead>
            <tr className="border-b text-start text-xs text-muted-foreground">
              <th className="py-2 text-start font-medium">{t('playground.text', 'Text')}</th>
              <th className="py-2 text-start font-medium">{t('playground.firstValues', 'First values')}</th>
              <th className="py-2 text-end font-medium">{t('playground.dimensions', 'Dimensions')}</th>
            </tr>
          </thead>
          <tbody>
            {result.answer.data.map(({ embedding }, at) => (
              // Answers stand in the order of the texts, which may be alike.
              // oxlint-disable-next-line react/no-array-index-key
              <tr key={at} className="border-b">
                <td className="max-w-48 truncate py-2 pe-4">{result.texts[at]}</td>
                <td className="tnum py-2 pe-4 font-mono text-xs wrap-anywhere">{write(embedding)}</td>
                <td className="tnum py-2 text-end">{Array.isArray(embedding) && embedding.length}</td>
              </tr>
            ))}
          </tbody>
        </table>
      )}
    </Bench>
  )
}
