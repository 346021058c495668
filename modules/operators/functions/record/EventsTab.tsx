/*
 * Lists what happened to one function, newest first, with the name of the event, its details, the
 * actor and the time. The rows come from `eventsQuery`; `events` translates the names it knows,
 * while `detailOf` boils the free-form details down to one line. Neither relies on a fixed set of
 * events or fields, so an unfamiliar row still shows up.
 */
import { useQuery } from '@tanstack/react-query'
import { History } from 'lucide-react'
import { eventsQuery } from '~/modules/operators/functions/functionsData'
import { ActorEmail } from '~/modules/operators/services/ActorEmail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { jsonObject } from '~/packages/db/jsonObject'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'

/**
 * The keys are the event names as stored in the audit log. The texts are translated only while
 * rendering, so they follow the current language.
 */
const events: Record<string, Text> = {
  deprecated: text('rollout:events.deprecated', 'Retired'),
  restored: text('rollout:events.restored', 'Restored'),
  rolled_back: text('rollout:events.rolledBack', 'Now runs another version'),
  approval_requested: text('rollout:events.asked', 'Rollback waits for a second operator'),
  policy_changed: text('rollout:events.rules', 'Rules changed'),
  health_failed: text('rollout:events.failed', 'Check failed'),
  health_restored: text('rollout:events.works', 'Works again'),
  drift_found: text('rollout:events.differs', 'Differs from its source'),
  pushed_to_regions: text('rollout:events.pushed', 'Pushed to regions'),
}

/**
 * Details are free-form JSON, so anything that is not a string or a number becomes an empty string
 * and is filtered out later. A number 0 survives as "0".
 */
const wordOf = (value: unknown): string => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

/** What an event says besides its name. */
function detailOf(details: ReturnType<typeof jsonObject>): string {
  const { from, to, reason, message } = details
  // The target version decides: without `to` nothing is shown of the versions, even if `from` is
  // there. Without `from` the target stands alone, with no arrow.
  const versions = wordOf(to) && [from, to].map(wordOf).filter(Boolean).join(' → ')
  // From 5 to 4 with the reason "Too slow" reads "5 → 4 · Too slow". Empty parts are removed
  // first, so no separator is left dangling.
  return [versions, wordOf(reason), wordOf(message)].filter(Boolean).join(' · ')
}

/** What happened with a function, and who did it. */
export function EventsTab({ recordId }: { recordId: string }) {
  const { t } = useTranslation('rollout')
  return (
    <QueryView
      query={useQuery(eventsQuery(recordId))}
      errorTitle={t('events.failedToLoad', 'Events could not be loaded')}
      empty={<EmptyState icon={History} title={t('events.none', 'Nothing has happened yet')} />}
    >
      {(rows) => (
        <ul className="divide-y text-sm">
          {rows.map(({ id, event, actor_id, created_at, details }) => {
            // Undefined for an event that has no entry. The row then shows the stored name with
            // spaces for underscores, so `key_rotated` would read "key rotated".
            const label = events[event]
            return (
              <li key={id} className="flex flex-wrap items-baseline gap-x-3 gap-y-0.5 px-4 py-2.5 md:px-6">
                <span className="font-medium">{label ? t(label.key, label.english) : event.replaceAll('_', ' ')}</span>
                <span className="min-w-0 flex-1 wrap-anywhere text-muted-foreground">
                  {detailOf(jsonObject(details))}
                </span>
                <span className="text-muted-foreground">{actor_id && <ActorEmail id={actor_id} />}</span>
                <Moment value={created_at} />
              </li>
            )
          })}
        </ul>
      )}
    </QueryView>
  )
}
