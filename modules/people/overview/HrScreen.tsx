/*
 * Draws the morning view of HR: a strip of four figures above two columns of cards. HrScreen loads
 * the staff and today's leave, narrows both to the chosen company, and feeds the figures, the
 * leave list and the newcomers from them. Its isMeant test goes on to useComplianceGaps,
 * EndingCertificates and OpenPolicies, so that the same choice applies there. Those two cards load
 * their own records, so a failure in one of them leaves the rest of the page standing.
 */
import { useQuery } from '@tanstack/react-query'
import { Eye, SlidersHorizontal } from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { employeeAddress, employeesAddress, hrSetupAddress, leaveAddress, ownHrAddress } from '~/shared/people/employee'
import { EntityScopeSelect } from '~/modules/people/services/EntityScopeSelect'
import { leaveTypeLabel } from '~/modules/people/services/leaveTypes'
import { setMemberView } from '~/shared/people/memberView'
import {
  activePoliciesQuery,
  certificatesAddress,
  policiesAddress,
  policyAddress,
  trainingRecordsQuery,
  validityOf,
} from '~/modules/people/services/policies'
import { SideButton } from '~/shared/ui/SideButton'
import { useComplianceGaps } from '~/modules/people/services/useComplianceGaps'
import { isInCompany, useHrCompany } from '~/modules/people/services/useHrCompany'
import { ValidityBadge } from '~/modules/people/services/ValidityBadge'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { Person } from '~/shared/people/Person'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { Day } from '~/shared/ui/Day'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { useToday } from '~/shared/ui/useToday'
import { activeStaffQuery, awayQuery, type Away } from './hrData'

/** Somebody counts as new for so long. */
const newDays = 90
/**
 * The most rows in each of the four lists here; the link of the card leads to the full page.
 */
const shown = 6

/**
 * What a card says when its list has nothing to show.
 */
const Quiet = ({ children }: { children: ReactNode }) => (
  <p className="px-4 pb-4 text-sm text-muted-foreground">{children}</p>
)

/** What HR wants to know in the morning: who is away, who is new, and what is late. */
export function HrScreen() {
  // Keys without a prefix belong to policies; the others name their own namespace, as nav:hr does.
  const { t, i18n } = useTranslation('policies')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  // Compared below as text, which puts days in order only in the form year-month-day.
  const today = useToday()
  const [company] = useHrCompany()
  // Holds people on leave and those still to begin as well, so the figures and lists below narrow
  // it further.
  const staff = useQuery(activeStaffQuery(workspaceId))
  // The card for this waits for the staff too: awayHere is undefined until both have come, and
  // would otherwise read as everybody being here.
  const away = useQuery(awayQuery(workspaceId, today))
  // The one test for the chosen company, shared by the whole page; what a missing id means is left
  // to isInCompany.
  const isMeant = (entityId: string | null | undefined) => isInCompany(company, entityId)
  // These counts bring a failure and a retry of their own, so the alert under the figures concerns
  // them alone and not the staff or the leave.
  const { gaps, hasFailed, retry } = useComplianceGaps(isMeant)
  // Stays undefined until the staff has loaded, and so does what is derived from it, which lets
  // the figures tell loading from zero.
  const people = staff.data?.filter(({ entity_id }) => isMeant(entity_id))
  // Leave may reach beyond somebody's last day.
  const awayHere = people && away.data?.filter(({ employee_id }) => people.some(({ id }) => id === employee_id))
  // Whoever is still to begin is among the new ones only.
  const begun = people?.filter(({ start_date }) => !start_date || start_date <= today)
  // Parsed and written in UTC, so the time zone of the browser shifts nothing. From 10 April in a
  // year without a leap day, 90 days back is 10 January, and whoever started on that very day
  // still counts as new.
  const firstDay = new Date(Date.parse(today) - newDays * 86_400_000).toISOString().slice(0, 10)
  // A dash stands for a failed query, undefined for one that is still loading, and a count of 0 is
  // written as 0.
  const write = (count: number | undefined, failed = false) => (failed ? '—' : count?.toLocaleString(i18n.language))
  return (
    <Page
      title={t('nav:hr', 'HR')}
      actions={
        <>
          <EntityScopeSelect />
          <SideButton
            icon={Eye}
            label={t('hr.asMember', 'See My HR as a member')}
            onClick={() => {
              setMemberView(true)
              void navigate(ownHrAddress)
            }}
          />
          <SideButton
            icon={SlidersHorizontal}
            label={t('hrSetup:title', 'HR Setup')}
            onClick={() => void navigate(hrSetupAddress)}
          />
        </>
      }
    >
      <FigureStrip
        figures={[
          { label: t('hr.people', 'People'), value: write(begun?.length, staff.isError) },
          { label: t('hr.away', 'Away today'), value: write(awayHere?.length, away.isError || staff.isError) },
          { label: t('certificate.expired', 'Expired'), value: write(gaps?.expiredCertifications, hasFailed) },
          {
            label: t('overdue', 'Policies not accepted in time'),
            value: write(gaps?.overdueAcknowledgments, hasFailed),
          },
        ]}
      />
      {hasFailed && (
        <p role="alert" className="pb-3 text-sm text-red-text">
          {t('gapsFailed', 'What is late could not be counted.')}{' '}
          <Button variant="link" size="xs" onClick={retry}>
            {t('common:tryAgain', 'Try again')}
          </Button>
        </p>
      )}
      {/* What waits for somebody comes first, also on phones, and each column fills by itself. */}
      <div className="mt-2 grid items-start gap-5 lg:grid-cols-2">
        <div className="grid min-w-0 grid-cols-1 gap-5">
          <FeatureParts place="hr waiting" recordId={workspaceId} />
          <EndingCertificates today={today} isMeant={isMeant} />
          <FeatureParts place="hr overview" recordId={workspaceId} />
        </div>
        <div className="grid min-w-0 grid-cols-1 gap-5">
          <Card
            title={t('hr.away', 'Away today')}
            count={awayHere?.length || undefined}
            open={{ href: leaveAddress, label: t('hr.openLeave', 'Open leave') }}
          >
            <QueryView query={away} size="panel">
              {() => (
                <QueryView query={staff} size="panel">
                  {() =>
                    awayHere?.length ? (
                      <AwayList requests={awayHere} people={people ?? []} />
                    ) : (
                      <Quiet>{t('hr.allHere', 'Everybody is here')}</Quiet>
                    )
                  }
                </QueryView>
              )}
            </QueryView>
          </Card>
          <Card
            title={t('hr.new', 'New colleagues')}
            open={{ href: employeesAddress, label: t('hr.openStaff', 'Open employees') }}
          >
            <QueryView query={staff} size="panel">
              {() => {
                // There is no upper bound, so somebody who is yet to begin passes as well, while a
                // person without a start date does not. activeStaffQuery puts the latest start
                // first, so the slice below keeps the newest.
                const fresh = people?.filter(({ start_date }) => start_date && start_date >= firstDay) ?? []
                // Tested after the filter, as there may be plenty of staff and nobody new among
                // them. The sentence names the 90 days itself, so it has to change together with
                // newDays.
                if (fresh.length === 0) return <Quiet>{t('hr.nobodyNew', 'Nobody started in the last 90 days')}</Quiet>
                return (
                  <ul className="pb-2">
                    {fresh.slice(0, shown).map(({ id, legal_name, avatar_url, job_title, start_date }) => (
                      <CardRow key={id} href={employeeAddress(id)}>
                        <Avatar name={legal_name} url={avatar_url} size={20} />
                        <span className="min-w-0 flex-1 truncate">
                          {legal_name} <span className="text-muted-foreground">{job_title}</span>
                        </span>
                        <span className="text-muted-foreground">
                          <Day value={start_date} />
                        </span>
                      </CardRow>
                    ))}
                  </ul>
                )
              }}
            </QueryView>
          </Card>
          <OpenPolicies isMeant={isMeant} />
        </div>
      </div>
    </Page>
  )
}

/**
 * Expects requests already narrowed to the company, and the staff they belong to. The name comes
 * from the staff by employee_id and is handed to Person beside the user id.
 */
function AwayList({ requests, people }: { requests: Away[]; people: AnswerOf<typeof activeStaffQuery> }) {
  const { t } = useTranslation('policies')
  return (
    <ul className="pb-2">
      {requests.slice(0, shown).map(({ id, user_id, employee_id, leave_type, end_date }) => {
        // Gives a key with its English words, which t turns into the language of the reader below.
        // The day next to it is the last one of the leave, as awayQuery counts the end date in.
        const kind = leaveTypeLabel(leave_type)
        return (
          <CardRow key={id}>
            <span className="min-w-0 flex-1">
              <Person id={user_id} formerName={people.find((one) => one.id === employee_id)?.legal_name} />
            </span>
            <span className="text-muted-foreground">
              {t(kind.key, kind.english)} · <Day value={end_date} />
            </span>
          </CardRow>
        )
      })}
    </ul>
  )
}

/**
 * Shared by the cards that load their own records but leave the choice of company to HrScreen.
 */
type Scope = { isMeant: (entityId: string | null) => boolean }

/**
 * Lists the certificates for which validityOf says anything but valid, so expired ones stay in the
 * list until their record changes.
 */
function EndingCertificates({ today, isMeant }: Scope & { today: string }) {
  // The query is asked inside the JSX below, yet on each render and in the same order, as hooks
  // require.
  const { t } = useTranslation('policies')
  return (
    <Card
      title={t('certificate.title', 'Certificates')}
      open={{ href: certificatesAddress, label: t('certificate.openAll', 'Open certificates') }}
    >
      <QueryView query={useQuery(trainingRecordsQuery(useWorkspaceId()))} size="panel">
        {(records) => {
          // Days written as year-month-day compare as text in the order of time, so what ran out
          // longest ago comes first and survives the cut to six rows. filter and toSorted both
          // give new arrays, so the loaded records keep their own order.
          const ending = records
            .filter((record) => isMeant(record.employee.entity_id) && validityOf(record, today) !== 'valid')
            .toSorted((a, b) => (a.expiry_date ?? '').localeCompare(b.expiry_date ?? ''))
          // Records may well exist with none to warn of, so it is the filtered list that has to be
          // tested.
          if (ending.length === 0) return <Quiet>{t('certificate.allValid', 'No certificate expires soon')}</Quiet>
          return (
            <ul className="pb-2">
              {ending.slice(0, shown).map((record) => (
                <CardRow key={record.id} href={certificatesAddress}>
                  <span className="min-w-0 flex-1 truncate">
                    {record.title} <span className="text-muted-foreground">{record.employee.legal_name}</span>
                  </span>
                  <span className="text-muted-foreground">
                    <Day value={record.expiry_date} />
                  </span>
                  <ValidityBadge record={record} />
                </CardRow>
              ))}
            </ul>
          )
        }}
      </QueryView>
    </Card>
  )
}

/**
 * Keeps the order in which activePoliciesQuery gives the policies and shows the first six that
 * hold for the chosen company.
 */
function OpenPolicies({ isMeant }: Scope) {
  const { t } = useTranslation('policies')
  return (
    <Card title={t('title', 'Policies')} open={{ href: policiesAddress, label: t('openAll', 'Open policies') }}>
      <QueryView query={useQuery(activePoliciesQuery(useWorkspaceId()))} size="panel">
        {(policies) => {
          // Those for all companies hold here, too.
          const holding = policies.filter(({ entity_id }) => !entity_id || isMeant(entity_id))
          // Also reached when the policies that exist all belong to other companies.
          if (holding.length === 0) return <Quiet>{t('noneActive', 'No policy is in force yet')}</Quiet>
          return (
            <ul className="pb-2">
              {holding.slice(0, shown).map(({ id, title, version }) => (
                <CardRow key={id} href={policyAddress(id)}>
                  <span className="min-w-0 flex-1 truncate">{title}</span>
                  <span className="tnum text-muted-foreground">v{version}</span>
                </CardRow>
              ))}
            </ul>
          )
        }}
      </QueryView>
    </Card>
  )
}
