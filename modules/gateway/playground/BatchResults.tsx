/*
 * Lists the batches as buttons and shows the answers of the chosen one below. The batches and the
 * choice belong to the caller; a click only reports an id through onChoose. Answers loads its own
 * data, and its query key follows the counts of the batch, so new counts from the caller bring new
 * answers without a timer here.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { type Batch, getBatchResults } from '~/modules/gateway/client/gatewayClient'
import { GatewayBadge } from '~/modules/gateway/GatewayBadge'
import { batchStates } from '~/modules/gateway/states'

type Props = { batches: Batch[]; chosen: string | undefined; onChoose: (id: string) => void }

/** The batches of the last month, and what came of the chosen one. */
export function BatchResults({ batches, chosen, onChoose }: Props) {
  const { t, i18n } = useTranslation('gateway')
  const batch = batches.find(({ id }) => id === chosen)
  // Covers an empty list, no choice, and an id that the list does not hold yet. The buttons are
  // left out too in that case.
  if (!batch) return null
  const write = (number: number) => number.toLocaleString(i18n.language)
  return (
    <div className="grid gap-6">
      <ul aria-label={t('batch.all', 'Batches')} className="text-sm">
        {batches.map(({ id, created_at, status, request_count, completed_count, failed_count }) => (
          <li key={id} className="border-b">
            <button
              type="button"
              aria-pressed={id === chosen}
              onClick={() => onChoose(id)}
              className={classes(
                'ring-inset-focus flex min-h-11 w-full items-center gap-3 px-2 text-start hover:bg-hover',
                id === chosen && 'bg-pressed',
              )}
            >
              <Moment value={created_at} />
              <span className="tnum min-w-0 flex-1 truncate text-muted-foreground">
                {t('batch.done', '{{done}} of {{all}} answered', {
                  done: write(completed_count),
                  all: write(request_count),
                })}
                {failed_count > 0 && ` · ${t('usage.failed', '{{number}} failed', { number: write(failed_count) })}`}
              </span>
              <GatewayBadge status={status} of={batchStates} />
            </button>
          </li>
        ))}
      </ul>
      <Answers key={batch.id} batch={batch} />
    </div>
  )
}

function Answers({ batch: { id, completed_count, failed_count } }: { batch: Batch }) {
  const { t } = useTranslation('gateway')
  // With 3 answered and 1 failed the key ends in 4; one more answer makes it 5, which is a new
  // fetch. While the counts stand still, rendering again keeps the same key.
  const results = useQuery({
    // Asked again with each answer that has come.
    queryKey: ['gateway-batch', id, completed_count + failed_count],
    queryFn: async () => (await getBatchResults(id, { limit: 1000 })).data,
    // A new key starts without data, so the earlier answers stay in view until the next ones
    // arrive. Answers is keyed by the batch id where it is rendered, so another batch starts
    // afresh and does not show these.
    placeholderData: (before) => before,
  })
  return (
    <QueryView query={results} errorTitle={t('batch.notLoaded', 'The answers could not be loaded')} size="panel">
      {(answers) => (
        <dl className="grid gap-4 text-sm">
          {answers.map(({ custom_id, status, content, error }) => (
            <div key={custom_id} className="grid gap-1">
              <dt className="flex items-center gap-2 font-medium">
                {custom_id} <GatewayBadge status={status} />
              </dt>
              <dd className={classes('whitespace-pre-wrap', error && 'text-red-text')}>{error ?? content}</dd>
            </div>
          ))}
        </dl>
      )}
    </QueryView>
  )
}
