import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useNavigate } from 'react-router'
import { ownHrAddress, ownLeaveAddress } from '~/modules/people/services/employee'
import { leaveTypes } from '~/modules/people/services/leaveTypes'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { Day } from '~/shared/ui/Day'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { ownIncidentsQuery, ownLeaveRequestsQuery, ownWorkRequestsQuery } from './ownRecord'

type Asked = { id: string; title: string; status: string; label?: string; at: string; href?: string }
const most = 6

/** What the person has asked for or reported, the newest first, and the way to ask for more. */
export function OwnRequests() {
  const { t } = useTranslation('myHr')
  const navigate = useNavigate()
  const { canAccess } = useModuleAccess()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const leave = useQuery(ownLeaveRequestsQuery(workspaceId, userId)).data
  const work = useQuery(ownWorkRequestsQuery(workspaceId, userId)).data
  const incidents = useQuery(ownIncidentsQuery(workspaceId, userId)).data
  if (!leave || !work || !incidents) return null
  const incidentWords: Record<string, string> = {
    reported: t('safety:incident.reported', 'Reported'),
    investigating: t('safety:incident.investigating', 'Being looked into'),
    closed: t('safety:incident.closed', 'Closed'),
  }
  const asked: Asked[] = [
    ...leave.map(({ id, leave_type, status, created_at }) => {
      const type = leaveTypes[leave_type as keyof typeof leaveTypes]
      const title = type ? t(type.key, type.english) : leave_type
      return { id, title, status, at: created_at, href: `${ownLeaveAddress}?leave=${id}` }
    }),
    ...work.map(({ id, title, status, created_at }) => ({
      id,
      title: title ?? '',
      status: status ?? 'new',
      at: created_at,
      href: `/essentials/flow/requests?request=${id}`,
    })),
    ...incidents.map(({ id, title, incident_number, status, reported_at }) => ({
      id,
      title: [incident_number, title].filter(Boolean).join(' · '),
      status: status === 'closed' ? 'closed' : 'in_progress',
      label: incidentWords[status],
      at: reported_at,
    })),
  ]
  const form = canAccess('projects', 'contribute')
    ? `/brand/requests?openRequest=true&returnTo=${encodeURIComponent(ownHrAddress)}`
    : '/essentials/flow/requests?new'
  return (
    <Card
      title={t('requests.title', 'My requests')}
      actions={
        <Button size="sm" icon={Plus} onClick={() => void navigate(form)}>
          {t('requests.new', 'New request')}
        </Button>
      }
    >
      {asked.length === 0 ? (
        <p className="px-4 pb-4 text-sm text-muted-foreground">
          {t('requests.none', 'Requests you submit — leave, work orders, or incidents — will appear here.')}
        </p>
      ) : (
        <ul className="pb-2">
          {asked
            .toSorted((a, b) => b.at.localeCompare(a.at))
            .slice(0, most)
            .map(({ id, title, status, label, at, href }) => (
              <CardRow key={id} href={href}>
                <span className="min-w-0 flex-1 truncate">{title}</span>
                <span className="text-muted-foreground max-sm:hidden">
                  <Day value={at} />
                </span>
                <StatusBadge status={status} label={label} />
              </CardRow>
            ))}
        </ul>
      )}
    </Card>
  )
}
