/*
 * Lists the history of one program, each entry with its wording, the person behind it, a stored
 * problem and the time. The query supplies the events, and QueryView chooses between the error,
 * the empty text and the list. Each event then turns its type and its loosely typed details into a
 * sentence in the reader's language. Entries appear in the order the query returns them; nothing
 * is sorted here.
 */
import { useQuery } from '@tanstack/react-query'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { adPlatformNames, adPlatformOf } from '~/modules/marketing/ads/ads'
import { programEventsQuery, type ProgramEvent } from './programsData'

/** What happened with a program, the last first. */
export function ProgramEvents({ programId }: { programId: string }) {
  const { t } = useTranslation('adPrograms')
  const query = useQuery(programEventsQuery(programId))
  return (
    <section className="py-8">
      <h2 className="heading text-lg">{t('events.title', 'What happened')}</h2>
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('events.failed', 'This could not be loaded')}
        empty={
          <p className="mt-2 text-sm text-muted-foreground">{t('events.none', 'Nothing has been published yet')}</p>
        }
      >
        {(events) => (
          <ol className="mt-2 divide-y text-sm">
            {events.map((event) => (
              <Event key={event.id} event={event} />
            ))}
          </ol>
        )}
      </QueryView>
    </section>
  )
}

/**
 * Builds one line from a stored event. The actor and the problem are optional and are left out
 * when missing.
 */
function Event({ event }: { event: ProgramEvent }) {
  const { t } = useTranslation('adPrograms')
  // The details are stored as JSON without a fixed shape, so fields are read through helpers
  // instead of being relied on directly.
  const details = jsonObject(event.details)
  // An empty text becomes null here, which stands for no problem.
  const problem = useStoredRefusal(jsonText(details.problem) || null)
  // Some events concern the whole program and carry no network. Their sentences, such as the one
  // for a reset, do not use the name.
  const network = event.platform ? adPlatformNames[adPlatformOf(event.platform)] : ''
  // Keyed by the stored event type. A type that is not listed is shown as it was stored, so a new
  // one needs an entry here to read as a sentence.
  const words: Record<string, string> = {
    publishing: t('events.publishing', 'Publishing began'),
    built: t('events.built', '{{network}} was built, paused', { network }),
    failed: t('events.buildFailed', '{{network}} could not be built', { network }),
    started: t('events.started', 'Ads at {{network}} were started', { network }),
    started_failed: t('events.startFailed', 'Not all ads at {{network}} could be started', { network }),
    paused: t('events.paused', 'Ads at {{network}} were paused', { network }),
    paused_failed: t('events.pauseFailed', 'Not all ads at {{network}} could be paused', { network }),
    account_changed: t('events.account', '{{network}} moved to the account {{account}}', {
      network,
      account: jsonText(details.account),
    }),
    reset: t('events.reset', 'A publication that had stopped was reset'),
  }
  return (
    <li className="flex gap-3 py-2.5">
      <span className="min-w-0 flex-1">
        {words[event.event_type] ?? event.event_type}
        {event.actor?.display_name && <span className="text-muted-foreground"> · {event.actor.display_name}</span>}
        {problem && <span className="block text-muted-foreground">{problem}</span>}
      </span>
      <span className="shrink-0 text-xs text-subtle-foreground">
        <Moment value={event.created_at} />
      </span>
    </li>
  )
}
