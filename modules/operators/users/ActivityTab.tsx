import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { activityQuery, activityWords, aboutOf } from './activity'

/** What operators did last to accounts and workspaces. */
export function ActivityTab() {
  const { t } = useTranslation('admin')
  return (
    <QueryView
      query={useQuery(activityQuery)}
      errorTitle={t('activity.failed', 'The activity could not be loaded')}
      empty={<EmptyState title={t('activity.empty', 'Nothing yet')} />}
    >
      {(entries) => (
        <ul className="scroll-region divide-y text-sm">
          {entries.map((entry) => {
            const words = activityWords[entry.action]
            return (
              <li key={`${entry.source} ${entry.id}`} className="flex min-h-12 items-center gap-3 px-4 py-1.5 md:px-6">
                <span className="min-w-0 flex-1">
                  <span className="block truncate first-letter:uppercase">
                    {words ? t(words.key, words.english) : entry.action.replaceAll('_', ' ')}
                  </span>
                  <span className="block truncate text-xs text-muted-foreground">
                    {[entry.actor_email, aboutOf(entry)].filter(Boolean).join(' · ')}
                  </span>
                </span>
                <span className="text-xs text-muted-foreground">
                  <Moment value={entry.created_at} />
                </span>
              </li>
            )
          })}
        </ul>
      )}
    </QueryView>
  )
}
