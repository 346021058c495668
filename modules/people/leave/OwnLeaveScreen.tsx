import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { MemberPage } from '~/shared/people/MemberPage'
import { leaveTypeLabel, leaveTypes, type LeaveType } from '~/modules/people/services/leaveTypes'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { StateBadge } from '~/shared/records/states'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { AskForLeave } from './AskForLeave'
import { EnterLeave } from './EnterLeave'
import { leaveStatuses, type LeaveRequest, type LeaveStatus } from './leave'
import { LeaveDays } from './LeaveDays'
import { ownLeaveQuery, ownTeamQuery, type LeavePerson } from './leaveData'
import { LeaveMonth } from './LeaveMonth'
import { LeaveSheet } from './LeaveSheet'
import { useBalances } from './useBalances'
import { useOpenedLeave } from './useOpenedLeave'
import { WaitingLeave } from './WaitingLeave'
import { YearSteps } from './YearSteps'
import { MarkedText } from '~/shared/ui/MarkedText'

/** One's own leave, and for managers that of their people. */
export function OwnLeaveScreen() {
  const { t } = useTranslation('leave')
  const userId = useUserId() ?? ''
  const query = useQuery(ownTeamQuery(useWorkspaceId(), userId))
  const me = query.data?.find((one) => one.user_id === userId)
  const { opened, isMissing, open, close } = useOpenedLeave()
  const [params, setParams] = useSearchParams()
  const [isAsking, setAsking] = useState(params.has('new'))
  const [isEntering, setEntering] = useState(false)
  return (
    <MemberPage
      title={t('nav:leave', 'Leave')}
      actions={
        me && (
          <Button variant="primary" icon={Plus} onClick={() => setAsking(true)}>
            {t('ask', 'Ask for leave')}
          </Button>
        )
      }
    >
      <QueryView query={query} errorTitle={t('failed', 'Leave could not be loaded')}>
        {(people) => {
          // HR has a page for everybody's leave.
          const team = people.filter((one) => one.user_id !== userId && !one.is_whole)
          return (
            <div className="grid gap-5">
              {isMissing && (
                <output className="text-sm text-muted-foreground">
                  {t('missing', 'This request no longer exists, or you do not have access')}
                </output>
              )}
              <WaitingLeave isQuiet onOpen={open} />
              {me && <OwnLeave person={me} onOpen={open} />}
              {team.length > 0 && (
                <LeaveMonth
                  people={team}
                  actions={
                    <IconButton
                      icon={Plus}
                      size="sm"
                      label={t('enter', 'Enter leave')}
                      onClick={() => setEntering(true)}
                    />
                  }
                  onOpen={open}
                />
              )}
            </div>
          )
        }}
      </QueryView>
      {isAsking && me && (
        <AskForLeave
          person={me}
          onClose={() => {
            setAsking(false)
            if (params.has('new')) setParams({}, { replace: true })
          }}
        />
      )}
      {isEntering && <EnterLeave onClose={() => setEntering(false)} />}
      {opened && <LeaveSheet request={opened} onClose={close} />}
    </MemberPage>
  )
}

/** Kinds of leave that most people never take. They show once somebody does. */
const rareTypes = new Set<LeaveType>(['maternity', 'paternity', 'hospitalisation'])

function OwnLeave({ person, onOpen }: { person: LeavePerson; onOpen: (request: LeaveRequest) => void }) {
  const { t, i18n } = useTranslation('leave')
  const [chosen, setYear] = useState<number>()
  const { year, balancesOf } = useBalances(chosen)
  const query = useQuery(ownLeaveQuery(useWorkspaceId(), person.user_id))
  const lines = balancesOf?.(person).filter(
    (line) => line.used_days > 0 || (line.total_days > 0 && !rareTypes.has(line.leave_type)),
  )
  const write = (days: number) => days.toLocaleString(i18n.language)
  return (
    <Card title={t('ownLeave', 'My leave')} actions={<YearSteps year={year} onChange={setYear} />}>
      <dl className="grid grid-cols-[repeat(auto-fill,minmax(130px,1fr))] gap-4 px-4 pb-4">
        {lines?.map((line) => (
          <div key={line.leave_type}>
            <dt className="truncate text-xs text-muted-foreground">
              {t(leaveTypes[line.leave_type].key, leaveTypes[line.leave_type].english)}
            </dt>
            <dd className="tnum mt-0.5 text-xs text-muted-foreground">
              <MarkedText
                text={
                  line.total_days === 0
                    ? t('taken', '<b>{{days}}</b> taken')
                    : line.accrued_to_date >= line.total_days
                      ? t('leftOf', '<b>{{days}}</b> of {{total}} left')
                      : line.accrued_to_date === line.remaining_days
                        ? t('earnedOf', '<b>{{days}}</b> earned so far, {{total}} a year')
                        : t('leftNow', '<b>{{days}}</b> left now, {{total}} a year')
                }
                values={{
                  days: write(line.total_days > 0 ? line.remaining_days : line.used_days),
                  // What was brought along is among what is left, too.
                  total: write(
                    line.accrued_to_date >= line.total_days ? line.total_days + line.carried_over : line.total_days,
                  ),
                }}
                marks={{ b: <b className="heading text-xl text-foreground" /> }}
              />
            </dd>
          </div>
        ))}
      </dl>
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('failed', 'Leave could not be loaded')}
        empty={
          <p className="border-t px-4 py-3 text-sm text-muted-foreground">
            {t('noRequests', 'You have not asked for leave yet')}
          </p>
        }
      >
        {(requests) => (
          <ul className="max-h-96 divide-y overflow-y-auto border-t">
            {requests.map((request) => {
              const kind = leaveTypeLabel(request.leave_type)
              return (
                <li key={request.id}>
                  <button
                    type="button"
                    onClick={() => onOpen(request)}
                    className="ring-inset-focus flex w-full items-center gap-3 px-4 py-2.5 text-start text-sm hover:bg-hover"
                  >
                    <span className="min-w-0 flex-1">
                      <span className="block font-medium">{t(kind.key, kind.english)}</span>
                      <span className="block text-muted-foreground">
                        <LeaveDays request={request} />
                      </span>
                    </span>
                    <StateBadge
                      states={leaveStatuses}
                      state={Object.hasOwn(leaveStatuses, request.status) ? (request.status as LeaveStatus) : undefined}
                      stored={request.status}
                    />
                  </button>
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
    </Card>
  )
}
