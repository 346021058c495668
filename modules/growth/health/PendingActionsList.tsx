import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { CircleCheck, Lightbulb } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useHasAi } from '~/packages/core/rights/useHasAi'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { showToast } from '~/shared/ui/showToast'
import { addressOf, nameOf } from './customerOfState'
import { signalsOf } from './health'
import { pendingActionsQuery, type PendingAction } from './healthData'
import { useHealthWords } from './useCustomerHealth'

/** What is recommended for customers, and waits until somebody takes or dismisses it. */
export function PendingActionsList() {
  const { t } = useTranslation('health')
  const hasAi = useHasAi()
  const actions = useQuery(pendingActionsQuery(useWorkspaceId()))
  return (
    <QueryView
      query={actions}
      size="panel"
      errorTitle={t('pendingActions.failed', 'The next steps could not be loaded')}
    >
      {(all) =>
        all.length === 0 ? (
          <div className="rounded-lg border border-dashed px-4 py-8 text-center text-sm">
            <CircleCheck size={20} className="mx-auto mb-2 text-green-text" aria-hidden />
            <p className="font-semibold">{t('subscribers.allCaughtUp', 'All caught up!')}</p>
            <p className="mt-1 text-muted-foreground">
              {hasAi
                ? t('pendingActions.noPending', 'No pending AI recommendations at the moment.')
                : t('pendingActions.none', 'There is nothing to do at the moment.')}
            </p>
          </div>
        ) : (
          <>
            <p className="mb-2 text-xs text-muted-foreground">
              {t('pendingActions.pendingReview', {
                defaultValue_one: '{{count}} action pending review',
                defaultValue_other: '{{count}} actions pending review',
                count: all.length,
              })}
            </p>
            <ul className="grid gap-2">
              {all.map((action) => (
                <ActionCard key={action.id} action={action} />
              ))}
            </ul>
          </>
        )
      }
    </QueryView>
  )
}

function ActionCard({ action }: { action: PendingAction }) {
  const { t } = useTranslation('health')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const words = useHealthWords()
  const { canEdit } = useCrmRights()
  const name = nameOf(action.customer)
  const [signal] = signalsOf([action.signal])
  const decide = useMutation({
    mutationFn: async (p_is_taken: boolean) => {
      const p_task_title = t('taskOf', '{{step}}: {{name}}', { step: words.action(action.action), name })
      const wish = { p_id: action.id, p_is_taken, p_task_title }
      return (await backendClient.rpc('decide_next_step', wish).throwOnError()).data
    },
    onSuccess: async ({ outcome }) => {
      const [, task] = outcome?.split('task:') ?? []
      if (task) {
        showToast({
          title: t('isTask', 'It stands among your tasks for today'),
          action: { label: t('openTask', 'Open task'), onClick: () => void navigate(`/customers/tasks?task=${task}`) },
        })
      }
      const lists = ['pending-actions', 'customer-actions', 'crm-activities', 'tasks']
      await Promise.all(lists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
    },
    meta: { failureTitle: t('notDecided', 'The next step could not be changed') },
  })
  const act = (isTaken: boolean) => decide.mutateAsync(isTaken).catch(() => undefined)
  return (
    <li className="rounded-lg border bg-card px-3 py-3 text-sm">
      <div className="flex gap-2.5">
        <Lightbulb size={16} className="mt-0.5 shrink-0 text-purple-text" aria-hidden />
        <span className="min-w-0 flex-1">
          <span className="block font-medium">{words.action(action.action)}</span>
          <span className="block">
            <RecordLink name={name} href={addressOf(action.customer) ?? ''} />
          </span>
          <span className="block text-xs text-muted-foreground">
            {signal ? words.signal(signal) : action.content_summary}
          </span>
        </span>
      </div>
      {canEdit && (
        <div className="mt-2.5 flex gap-2 ps-6.5">
          <Button size="sm" loading={decide.isPending && decide.variables} onClick={() => act(true)}>
            {t('take', 'Take on')}
          </Button>
          <Button size="sm" variant="ghost" loading={decide.isPending && !decide.variables} onClick={() => act(false)}>
            {t('dismiss', 'Dismiss')}
          </Button>
        </div>
      )}
    </li>
  )
}
