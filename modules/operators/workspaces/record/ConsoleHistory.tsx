/*
 * Shows the latest operator actions on one workspace, newest first. The query picks the log rows
 * whose target is the workspace, useLogWords turns each action into readable words, and ActorEmail
 * is given the id of the person who acted. The component only reads; a new entry appears when the
 * query is fetched again.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useLogWords } from '~/modules/operators/services/operatorLog'
import { ActorEmail } from '~/modules/operators/services/ActorEmail'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'

/**
 * The key begins with 'tenant-detail-workspace' and the id, so invalidating that prefix reloads
 * this history along with other data of the same workspace, and the id keeps the histories of two
 * workspaces apart.
 */
const doneQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['tenant-detail-workspace', workspaceId, 'console'],
    // The signal lets React Query cancel the request when nobody needs its result any more, for
    // instance after the panel has closed.
    queryFn: async ({ signal }) => {
      const done = backendClient
        .from('operator_log')
        .select('id, action, actor_id, created_at')
        .eq('target_id', workspaceId)
      // Sorting comes before the limit in effect, so the 50 rows kept are the newest; of 60
      // entries the 10 oldest stay out. throwOnError makes a database error reject the query,
      // which QueryView then shows under the error title.
      const { data } = await done.order('created_at', { ascending: false }).limit(50).abortSignal(signal).throwOnError()
      return data
    },
  })

/** What the people who run the platform did to a workspace. */
export function ConsoleHistory({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('admin')
  // The columns action and created_at can be null, so the rows put an empty string in their place
  // before passing them on.
  const wordsOf = useLogWords()
  return (
    <section aria-labelledby="console-history">
      <h2 id="console-history" className="mb-2 text-sm font-semibold">
        {t('history.title', 'What operators did')}
      </h2>
      <QueryView
        query={useQuery(doneQuery(workspaceId))}
        errorTitle={t('history.failed', 'The history could not be loaded')}
      >
        {(done) =>
          done.length === 0 ? (
            <p className="text-sm text-muted-foreground">{t('history.empty', 'Nothing yet')}</p>
          ) : (
            <ul className="grid gap-2 text-sm">
              {done.map(({ id, action, actor_id, created_at }) => (
                <li key={id} className="flex items-center gap-1.5">
                  <span className="min-w-0 flex-1 truncate first-letter:uppercase">{wordsOf(action ?? '')}</span>
                  <span className="text-muted-foreground">
                    <ActorEmail id={actor_id} />
                  </span>
                  <span className="text-xs text-subtle-foreground">
                    <Moment value={created_at ?? ''} />
                  </span>
                </li>
              ))}
            </ul>
          )
        }
      </QueryView>
    </section>
  )
}
