import { queryOptions, useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import { ActorEmail } from '~/modules/operators/services/ActorEmail'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'

const doneQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['tenant-detail-workspace', workspaceId, 'console'],
    queryFn: async ({ signal }) => {
      const done = backendClient
        .from('super_admin_log')
        .select('id, action, super_admin_id, created_at, details')
        .eq('target_id', workspaceId)
      const { data } = await done.order('created_at', { ascending: false }).limit(50).abortSignal(signal).throwOnError()
      return data
    },
  })

const actions: Record<string, Text> = {
  rename_workspace: text('admin:history.renamed', 'renamed it'),
  suspend_workspace: text('admin:history.suspended', 'suspended it'),
  unsuspend_workspace: text('admin:history.reactivated', 'reactivated it'),
  soft_delete_workspace: text('admin:history.deleted', 'deleted it'),
  restore_workspace: text('admin:history.restored', 'restored it'),
}

/** What the people who run the platform did to a workspace. */
export function ConsoleHistory({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('admin')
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
              {done.map(({ id, action, super_admin_id, created_at }) => {
                const words = actions[action]
                return (
                  <li key={id} className="flex items-center gap-1.5">
                    <ActorEmail id={super_admin_id} />
                    <span className="min-w-0 flex-1 truncate text-muted-foreground">
                      {words ? t(words.key, words.english) : action.replaceAll('_', ' ')}
                    </span>
                    <span className="text-xs text-subtle-foreground">
                      <Moment value={created_at} />
                    </span>
                  </li>
                )
              })}
            </ul>
          )
        }
      </QueryView>
    </section>
  )
}
