import { useMutation } from '@tanstack/react-query'
import { RefreshCw } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { ConnectionRow } from '~/shared/connections/ConnectionRow'
import { useConnection } from '~/shared/connections/useConnection'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'

/** The tracker whose issues people can book their time on. */
export function Tracker() {
  const { t } = useTranslation('hrSetup')
  const workspace_id = useWorkspaceId()
  const refresh = useTableRefresh()
  const { state } = useConnection('jira', 'workspace')
  const sync = useMutation({
    mutationFn: () => callFunction('jira-sync', { workspace_id }),
    onSuccess: ({ issues }) => {
      showToast({
        title: t('hours.synced', 'Projects synced from Jira'),
        text: t('hours.syncedIssues', {
          count: issues,
          defaultValue_one: '{{count}} issue can be chosen',
          defaultValue_other: '{{count}} issues can be chosen',
        }),
      })
      return refresh('external_issues')
    },
    meta: { failureTitle: t('hours.notSynced', 'The issues could not be fetched') },
  })
  return (
    <section aria-label={t('hours.tracker', 'Issues')} className="mt-8 border-t pt-8">
      <header className="mb-4 flex items-start gap-4">
        <div className="min-w-0 flex-1">
          <h2 className="heading text-lg">{t('hours.tracker', 'Issues')}</h2>
          <p className="text-sm text-muted-foreground">
            {t('hours.trackerText', 'People can record hours on the issues of your tracker')}
          </p>
        </div>
        {state === 'connected' && (
          <Button icon={RefreshCw} loading={sync.isPending} onClick={() => sync.mutate()}>
            {t('hours.sync', 'Fetch issues')}
          </Button>
        )}
      </header>
      <ul className="rounded-lg border bg-card px-4">
        <ConnectionRow service="jira" owner="workspace" />
      </ul>
    </section>
  )
}
