import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Lightbulb } from 'lucide-react'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useCustomerActions } from './healthData'
import { useHealthWords } from './useCustomerHealth'

type Props = { name: string; stateId: string; onClose: () => void }

/** What was recommended for one customer so far, and what became of it. */
export function CustomerActions({ name, stateId, onClose }: Props) {
  const { t } = useTranslation('health')
  const words = useHealthWords()
  const actions = useCustomerActions(stateId)
  const states = {
    pending: [t('state.pending', 'Waiting'), 'amber'],
    accepted: [t('state.accepted', 'Taken on'), 'green'],
    dismissed: [t('state.dismissed', 'Dismissed'), 'neutral'],
  } as const
  return (
    <Sheet title={t('stepsOf', 'Next steps for {{name}}', { name })} onClose={onClose}>
      <div className="px-5 py-4">
        <QueryView
          query={actions}
          size="panel"
          errorTitle={t('pendingActions.failed', 'The next steps could not be loaded')}
        >
          {(all) =>
            all.length === 0 ? (
              <EmptyState size="panel" icon={Lightbulb} title={t('noSteps', 'Nothing has been recommended yet')} />
            ) : (
              <ul className="divide-y text-sm">
                {all.map(({ id, action, status, outcome, created_at }) => {
                  const [label, variant] = states[status as keyof typeof states] ?? states.pending
                  return (
                    <li key={id} className="flex items-center gap-3 py-2.5">
                      <span className="min-w-0 flex-1">
                        <span className="block font-medium">{words.action(action)}</span>
                        <span className="text-xs text-muted-foreground">
                          <Moment value={created_at} />
                        </span>
                      </span>
                      <StatusBadge
                        status={status}
                        variant={variant}
                        label={outcome === 'no_longer_needed' ? t('state.settled', 'No longer needed') : label}
                      />
                    </li>
                  )
                })}
              </ul>
            )
          }
        </QueryView>
      </div>
    </Sheet>
  )
}
