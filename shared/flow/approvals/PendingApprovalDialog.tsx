import { useQuery } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { Person } from '~/shared/people/Person'
import { Day } from '~/shared/ui/Day'
import { Dialog } from '~/shared/ui/Dialog'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { approvalQuery } from './approvalsData'

/** A wish that nobody has answered yet. */
export function PendingApprovalDialog({ approvalId, onClose }: { approvalId: string; onClose: () => void }) {
  const { t } = useTranslation('common')
  const query = useQuery(approvalQuery(approvalId))
  return (
    <Dialog
      size="sm"
      title={t('approval.pending', 'Waiting for approval')}
      text={t('approval.pendingText', 'It was asked for already. Whoever asked is told once it is decided.')}
      onClose={onClose}
    >
      <QueryView query={query} size="panel">
        {(approval) =>
          approval && (
            <PropertyList>
              <Property
                label={t('approval.status', 'Status')}
                value={approval.status}
                show={(status) => <StatusBadge status={status} />}
              />
              <Property
                label={t('approval.askedBy', 'Asked by')}
                value={approval.requested_by}
                show={(id) => id && <Person id={id} />}
              />
              <Property
                label={t('approval.decidedBy', 'Decided by')}
                value={approval.approver_ids ?? []}
                show={(ids) =>
                  ids.length > 0 ? (
                    <span className="grid gap-1">
                      {ids.map((id) => (
                        <Person key={id} id={id} />
                      ))}
                    </span>
                  ) : (
                    t('approval.administrators', 'Administrators')
                  )
                }
              />
              <Property
                label={t('approval.since', 'Since')}
                value={approval.created_at}
                show={(since) => <Day value={since} />}
              />
            </PropertyList>
          )
        }
      </QueryView>
    </Dialog>
  )
}
