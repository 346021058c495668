/*
 * Merges a person's leave, work requests and incidents into one short list inside a card whose
 * menu starts a new request. Three queries run side by side, and their rows are reshaped into the
 * common form MyRequest, then sorted by time and cut to a fixed length. Nothing is drawn until all
 * three have data, so the order doesn't shift as answers come in one by one.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarDays, HardHat, ImagePlus, Inbox, Plus } from 'lucide-react'
import { ownHrAddress, ownLeaveAddress } from '~/shared/people/employee'
import { leaveTypes } from '~/modules/people/services/leaveTypes'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { MyRequestsList, type MyRequest } from '~/shared/flow/requests/MyRequestsList'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { ownIncidentsQuery, ownLeaveRequestsQuery, ownWorkRequestsQuery } from './ownRecord'

/**
 * Each of the three queries also stops at 6 rows, which is just enough: the six newest overall may
 * all come from one of them. Raising this without raising those limits would leave out older rows
 * of one kind while showing even older ones of another.
 */
const most = 6

/** What the person has asked for or reported, the newest first, and the way to ask for more. */
export function OwnRequests() {
  const { t } = useTranslation('myHr')
  const { canAccess } = useModuleAccess()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const leave = useQuery(ownLeaveRequestsQuery(workspaceId, userId)).data
  const work = useQuery(ownWorkRequestsQuery(workspaceId, userId)).data
  const incidents = useQuery(ownIncidentsQuery(workspaceId, userId)).data
  if (!leave || !work || !incidents) return null
  // The shared list knows an incident as closed or in progress, so these words keep reported and
  // investigating apart. A status without an entry gives an undefined label.
  const incidentWords: Record<string, string> = {
    reported: t('safety:incident.reported', 'Reported'),
    investigating: t('safety:incident.investigating', 'Being looked into'),
    closed: t('safety:incident.closed', 'Closed'),
  }
  const asked: MyRequest[] = [
    ...leave.map(({ id, leave_type, status, created_at }) => {
      // The cast lets any stored text be looked up, so the result can still be undefined for a
      // type that leaveTypes lacks. The stored text then serves as the title.
      const type = leaveTypes[leave_type as keyof typeof leaveTypes]
      const title = type ? t(type.key, type.english) : leave_type
      return { id, kind: 'leave' as const, title, status, at: created_at, href: `${ownLeaveAddress}?leave=${id}` }
    }),
    ...work.map(({ id, title, status, created_at }) => ({
      id,
      kind: 'request' as const,
      title: title ?? '',
      status: status ?? 'new',
      at: created_at,
      href: `/essentials/flow/requests?request=${id}`,
    })),
    ...incidents.map(({ id, title, incident_number, status, reported_at }) => ({
      id,
      kind: 'incident' as const,
      title: [incident_number, title].filter(Boolean).join(' · '),
      status: status === 'closed' ? 'closed' : 'in_progress',
      statusLabel: incidentWords[status],
      at: reported_at,
    })),
  ]
  // Without the right to contribute to projects, the last entry is the value false instead of an
  // object, and the menu is handed it as it is.
  const kinds = [
    { label: t('requests.leave', 'Leave'), icon: CalendarDays, href: `${ownLeaveAddress}?new` },
    { label: t('requests.incident', 'Report an incident'), icon: HardHat, href: '/ops/member/plotvex?report' },
    { label: t('requests.work', 'Help from a colleague'), icon: Inbox, href: '/essentials/flow/requests?new' },
    canAccess('projects', 'contribute') && {
      label: t('requests.asset', 'A brand asset'),
      icon: ImagePlus,
      href: `/brand/requests?openRequest=true&returnTo=${encodeURIComponent(ownHrAddress)}`,
    },
  ]
  return (
    <Card
      title={t('requests.title', 'My requests')}
      actions={
        <DropdownMenu
          align="end"
          trigger={
            <Button size="sm" icon={Plus}>
              {t('requests.new', 'New request')}
            </Button>
          }
          entries={kinds}
        />
      }
    >
      <MyRequestsList
        requests={asked.toSorted((a, b) => b.at.localeCompare(a.at)).slice(0, most)}
        isLoading={false}
        emptyIcon={Inbox}
        emptyText={t('requests.none', 'Requests you submit — leave, work orders, or incidents — will appear here.')}
      />
    </Card>
  )
}
