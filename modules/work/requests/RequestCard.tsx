import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Person } from '~/shared/people/Person'
import { Tag } from '~/shared/ui/Tag'
import { waitsForApproval } from './requests'
import type { ListedRequest } from './requestsData'
import { SlaBadge } from '~/modules/work/services/SlaBadge'

/** What the board shows of a request. */
export function RequestCard({ request }: { request: ListedRequest }) {
  const { t } = useTranslation('work')
  const { request_number, title, status, type, assigned_to, requested_by } = request
  const dueAt = status === 'new' ? request.sla_response_due_at : request.sla_deadline
  const isOpen = status === 'new' || status === 'accepted' || status === 'escalated'
  return (
    <>
      <span className="flex h-4 items-center gap-1.5 pe-6 text-xs text-muted-foreground">
        <span className="tnum shrink-0">{request_number}</span>
        <span className="min-w-0 flex-1 truncate">{type?.name}</span>
      </span>
      <span title={title} className="mt-1 block truncate text-sm font-medium">
        {title}
      </span>
      <span className="mt-2 flex h-5 items-center gap-2 text-xs">
        <span className="flex min-w-0 flex-1 items-center">
          {waitsForApproval(request) ? (
            <Tag color="amber">{t('waits', 'Waits for approval')}</Tag>
          ) : (
            isOpen && <SlaBadge compact dueAt={dueAt} />
          )}
        </span>
        <Person id={status === 'new' ? requested_by : assigned_to} isFaceOnly />
      </span>
    </>
  )
}
