/*
 * Collects requests, as rows of a form or as JSONL text, sends them as one batch and shows how the
 * batches are doing. On submit, readRequests turns the way that is in view into a list, or leaves
 * a reason in `refused`; only a list goes on to createBatch. The new batch is then chosen and the
 * list of batches fetched again. That list is also polled every five seconds, and BatchResults
 * draws it with the answers of the chosen batch.
 */
import { colon } from '~/packages/core/languages/colon'
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { defaultModel } from '~/packages/core/ai/chatStyles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Problem } from '~/shared/ui/Problem'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { type BatchRequest, createBatch, listBatches } from '~/modules/gateway/client/gatewayClient'
import { BatchResults } from './BatchResults'
import { Bench } from './Bench'
import { type BenchProps, modelsFor } from './models'
import { type BatchRow, requestsOfLines, requestsOfRows, wholeNumber } from './requests'
import { useAttempt } from './useAttempt'

/**
 * The id tells rows apart for React, for edits and for removal, since two prompts may read the
 * same.
 */
const newRow = (prompt = ''): BatchRow => ({ id: crypto.randomUUID(), prompt, system: '' })
const example = '{"custom_id": "greeting", "messages": [{"role": "user", "content": "Say good morning in Norwegian"}]}'

/**
 * `most` is text because it feeds a text field, and becomes a number only on submit. The cast
 * keeps `way` to its two values; without it the type would widen to string.
 */
const empty = { way: 'rows' as 'rows' | 'lines', lines: example, model: defaultModel, most: '4096', span: '24h' }

/**
 * The query and the invalidation after a submit both take their key from this object, so they
 * cannot drift apart.
 */
const batchesQuery = {
  queryKey: ['gateway-batches'],
  queryFn: async () => (await listBatches()).data,
  refetchInterval: 5000,
}

/** Requests that nobody waits for. They go on without this page, and their answers are found here later. */
export function BatchBench({ settings }: BenchProps) {
  const { t } = useTranslation('gateway')
  const queryClient = useQueryClient()
  const attempt = useAttempt()
  const { data: batches = [] } = useQuery(batchesQuery)
  // The function runs for the first render only, so the examples keep their ids while they are
  // edited.
  const [rows, setRows] = useState(() => [
    newRow(t('examples.first', 'Describe a celadon glaze in one sentence')),
    newRow(t('examples.second', 'Describe a shino glaze in one sentence')),
  ])
  const { values, field } = useForm(empty)
  // Undefined until a batch is picked or sent; until then the first of the list is shown.
  const [chosen, setChosen] = useState<string>()
  /** Why the requests could not be sent as they stand there. */
  const [refused, setRefused] = useState<string>()

  // Gives the requests, or sets `refused` and gives undefined. It does not clear an older refusal,
  // so the caller has to do that first.
  const readRequests = (): BatchRequest[] | undefined => {
    if (values.way === 'rows') {
      const requests = requestsOfRows(rows)
      if (requests.length > 0) return requests
      setRefused(t('i18n.addAtLeastOneRequest', 'Add at least one request'))
      return undefined
    }
    try {
      return requestsOfLines(values.lines)
    } catch (error) {
      // A thrown Error brings its own message, anything else gets the general words. The text
      // shows at the field, and attempt.run is not reached.
      const text = error instanceof Error ? error.message : t('i18n.invalidJsonl', 'Invalid JSONL')
      setRefused(`${t('i18n.jsonlParseError', 'JSONL parse error')}${colon()}${text}`)
      return undefined
    }
  }
  const submitBatch = () => {
    // Without this, a submit that goes through would leave the last refusal standing.
    setRefused(undefined)
    const requests = readRequests()
    if (!requests) return
    void attempt.run(
      async () => {
        const { model, most, span: completion_window } = values
        // Where wholeNumber gives null or undefined, the batch goes out with 4096, the figure that
        // the field starts with.
        const max_tokens = wholeNumber(most) ?? 4096
        const { id } = await createBatch({ model, requests, completion_window, max_tokens })
        setChosen(id)
        // Otherwise the new batch could be missing from the list until the next poll, up to five
        // seconds later. The await keeps the attempt open until the list has been fetched.
        await queryClient.invalidateQueries({ queryKey: batchesQuery.queryKey })
      },
      { failure: t('i18n.batchSubmitFailed', 'Batch submit failed') },
    )
  }
  // Works from the latest rows and copies only the one with this id. `changed` holds just the
  // field that was typed in, so the other field of the row survives.
  const change = (id: string, changed: Partial<BatchRow>) =>
    setRows((before) => before.map((row) => (row.id === id ? { ...row, ...changed } : row)))
  return (
    <Bench
      attempt={attempt}
      action={t('playground.send', 'Send')}
      onSubmit={submitBatch}
      fields={
        <>
          <Select
            label={t('playground.model', 'Model')}
            options={[
              { value: defaultModel, label: t('playground.usual', 'Default'), note: settings?.model },
              ...modelsFor(settings, 'chat').filter(({ value }) => value !== settings?.model),
            ]}
            {...field('model')}
          />
          <SegmentedRadioGroup
            isWide
            label={t('playground.requests', 'Requests')}
            options={[
              { value: 'rows', label: t('playground.rows', 'Rows') },
              { value: 'lines', label: 'JSONL' },
            ]}
            {...field('way')}
            onChange={(way) => {
              // Both ways show the same `refused`, so a complaint about JSONL would otherwise turn
              // up under the rows.
              setRefused(undefined)
              // This onChange replaces the one from the spread above it, so the form has to be
              // told here or the choice would not move.
              field('way').onChange(way)
            }}
          />
          {values.way === 'lines' ? (
            <Textarea
              hideLabel
              label="JSONL"
              help={t('playground.jsonl', 'One request a line, with custom_id and messages')}
              rows={8}
              spellCheck={false}
              {...field('lines')}
              problem={refused}
            />
          ) : (
            <>
              {rows.map((row, at) => (
                <fieldset key={row.id} className="grid gap-2 border-b pb-4">
                  <div className="flex items-end gap-2">
                    <Textarea
                      label={t('playground.request', 'Request {{number}}', { number: at + 1 })}
                      rows={2}
                      value={row.prompt}
                      onChange={(prompt) => change(row.id, { prompt })}
                    />
                    {rows.length > 1 && (
                      <IconButton
                        size="sm"
                        icon={X}
                        label={t('playground.removeRequest', 'Remove request {{number}}', { number: at + 1 })}
                        onClick={() => setRows((before) => before.filter(({ id }) => id !== row.id))}
                      />
                    )}
                  </div>
                  <TextField
                    hideLabel
                    label={t('playground.system', 'Instructions for the model')}
                    placeholder={t('playground.system', 'Instructions for the model')}
                    value={row.system}
                    onChange={(system) => change(row.id, { system })}
                  />
                </fieldset>
              ))}
              <div>
                <Button size="sm" icon={Plus} onClick={() => setRows((before) => [...before, newRow()])}>
                  {t('playground.addRequest', 'Add request')}
                </Button>
                {refused && (
                  <div className="pt-1.5">
                    <Problem size="sm">{refused}</Problem>
                  </div>
                )}
              </div>
            </>
          )}
          <TextField label={t('playground.most', 'Most tokens in an answer')} inputMode="numeric" {...field('most')} />
          <Select
            label={t('playground.window', 'Done within')}
            options={[
              { value: '1h', label: t('playground.hour', 'An hour') },
              { value: '24h', label: t('playground.day', 'A day') },
            ]}
            {...field('span')}
          />
        </>
      }
    >
      <BatchResults batches={batches} chosen={chosen ?? batches[0]?.id} onChoose={setChosen} />
    </Bench>
  )
}
