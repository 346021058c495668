import { useQueries, useQuery } from '@tanstack/react-query'
import { MapPin, Plus } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { SetupRow } from '~/modules/people/services/SetupRow'
import { useAttendanceSettings } from '~/modules/people/services/useAttendanceSettings'
import { useRows } from '~/modules/people/services/useRows'
import { weekdayOptions } from '~/modules/people/services/weekdays'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Switch } from '~/shared/ui/Switch'
import { writeShift } from '~/modules/people/roster/roster'
import {
  requirementsQuery,
  shiftsQuery,
  sitesQuery,
  type Requirement,
  type RosterSite,
  type Shift,
} from '~/modules/people/roster/rosterData'
import { RosterPage } from '~/modules/people/roster/RosterPage'
import { AreaDialog } from './AreaDialog'
import { ReadyShifts } from './ReadyShifts'
import { RequirementDialog } from './RequirementDialog'
import { ShiftDialog } from './ShiftDialog'

/** The shifts that come back, how many people they need, and where they are worked. */
export function RosterSetupScreen() {
  const workspaceId = useWorkspaceId()
  // Each list would push those below it.
  const isWaiting = useQueries({
    queries: [shiftsQuery(workspaceId), requirementsQuery(workspaceId), sitesQuery(workspaceId)],
  }).some(({ isPending, isPaused }) => isPending && !isPaused)
  return (
    <RosterPage>
      <div className="scroll-region">
        <div className="mx-auto max-w-form px-4 pb-8 md:px-6">
          {isWaiting ? (
            <Skeleton rows={14} />
          ) : (
            <>
              <Shifts />
              <Requirements />
              <Sites />
              <Attendance />
            </>
          )}
        </div>
      </div>
    </RosterPage>
  )
}

type SectionProps = { title: string; text: string; action?: ReactNode; children: ReactNode }

function Section({ title, text, action, children }: SectionProps) {
  return (
    <section aria-label={title} className="border-t py-8 first:border-0">
      <header className="mb-4 flex items-start gap-4">
        <div className="min-w-0 flex-1">
          <h2 className="heading text-lg">{title}</h2>
          <p className="text-sm text-muted-foreground">{text}</p>
        </div>
        {action}
      </header>
      {children}
    </section>
  )
}

const list = 'divide-y rounded-lg border bg-card empty:hidden'

function Shifts() {
  const { t } = useTranslation('roster')
  const query = useQuery(shiftsQuery(useWorkspaceId()))
  const { remove } = useRows('workforce_shifts')
  const [opened, setOpened] = useState<Shift | 'new'>()
  return (
    <Section
      title={t('shifts', 'Shifts')}
      text={t('shiftsText', 'Working hours that repeat, such as Early from 6:00 to 14:00')}
      action={
        <Button icon={Plus} onClick={() => setOpened('new')}>
          {t('newShift', 'New shift')}
        </Button>
      }
    >
      <QueryView query={query} size="panel" empty={<ReadyShifts />}>
        {(shifts) => (
          <ul className={list}>
            {shifts.map((shift) => (
              <SetupRow
                key={shift.id}
                name={shift.name}
                text={[writeShift(shift), !shift.is_active && t('resting', 'Not offered')].filter(Boolean).join(' · ')}
                onEdit={() => setOpened(shift)}
                onDelete={() => remove.mutate(shift.id)}
              />
            ))}
          </ul>
        )}
      </QueryView>
      {opened && <ShiftDialog shift={opened === 'new' ? undefined : opened} onClose={() => setOpened(undefined)} />}
    </Section>
  )
}

function Requirements() {
  const { t, i18n } = useTranslation('roster')
  const workspaceId = useWorkspaceId()
  const query = useQuery(requirementsQuery(workspaceId))
  const { data: shifts = [] } = useQuery(shiftsQuery(workspaceId))
  const { data: sites = [] } = useQuery(sitesQuery(workspaceId))
  const { remove } = useRows('workforce_staffing_requirements')
  const [opened, setOpened] = useState<Requirement | 'new'>()
  const days = weekdayOptions(i18n.language)
  const describe = ({ day_of_week, site_id, max_staff, min_staff }: Requirement) =>
    [
      days.find(({ value }) => value === String(day_of_week))?.label ?? t('eachDay', 'Each day'),
      sites.find(({ id }) => id === site_id)?.name,
      max_staff ? `${min_staff}–${max_staff}` : t('atLeast', 'at least {{count}}', { count: min_staff }),
    ]
      .filter(Boolean)
      .join(' · ')
  return (
    <Section
      title={t('requirements', 'People needed')}
      text={t('requirementsText', 'The roster shows in amber where somebody is missing')}
      action={
        <Button icon={Plus} onClick={() => setOpened('new')}>
          {t('newRequirement', 'New rule')}
        </Button>
      }
    >
      <QueryView query={query} size="panel">
        {(rules) => (
          <ul className={list}>
            {rules.map((rule) => (
              <SetupRow
                key={rule.id}
                name={shifts.find(({ id }) => id === rule.shift_id)?.name ?? t('eachShift', 'Each shift')}
                text={describe(rule)}
                onEdit={() => setOpened(rule)}
                onDelete={() => remove.mutate(rule.id)}
              />
            ))}
          </ul>
        )}
      </QueryView>
      {opened && (
        <RequirementDialog rule={opened === 'new' ? undefined : opened} onClose={() => setOpened(undefined)} />
      )}
    </Section>
  )
}

function Sites() {
  const { t, i18n } = useTranslation('roster')
  const { data: sites = [] } = useQuery(sitesQuery(useWorkspaceId()))
  const [opened, setOpened] = useState<RosterSite>()
  if (sites.length === 0) return null
  return (
    <Section
      title={t('areas', 'Site areas')}
      text={t('areasText', 'Where a site is, and how far around it counts as being there')}
    >
      <ul className={list}>
        {sites.map((site) => (
          <li key={site.id} className="flex flex-wrap items-center gap-x-3 py-2 ps-4 pe-2 text-sm">
            <MapPin size={16} aria-hidden className="text-muted-foreground" />
            <span className="min-w-32 flex-1 truncate font-medium">{site.name}</span>
            <span className="tnum text-muted-foreground">
              {site.coordinates && site.geofence_radius_meters
                ? t('radius', '{{meters}} m around', {
                    meters: site.geofence_radius_meters.toLocaleString(i18n.language),
                  })
                : t('noArea', 'No area yet')}
            </span>
            <Button size="sm" variant="ghost" onClick={() => setOpened(site)}>
              {t('drawArea', 'Draw area')}
            </Button>
          </li>
        ))}
      </ul>
      {opened && <AreaDialog site={opened} onClose={() => setOpened(undefined)} />}
    </Section>
  )
}

function Attendance() {
  const { t } = useTranslation('roster')
  const { config, update } = useAttendanceSettings()
  return (
    <Section
      title={t('noted', 'What is recorded')}
      text={t('notedText', 'People see at their timer which of these are on')}
    >
      <div className="grid gap-4">
        <Switch
          label={t('activityCheck', 'Ask about hours without activity')}
          help={t(
            'activityCheckText',
            'Whoever stops a timer during which nothing happened here is asked whether it was real work. Managers see the answer',
          )}
          value={config.activity_check_enabled}
          onChange={(isOn) => void update({ activity_check_enabled: isOn })}
        />
        <Switch
          label={t('place', 'Record where people work from')}
          help={t(
            'placeText',
            'The city, as far as their connection tells it, and the site at which a timer began, if their browser says so. Managers and HR see both',
          )}
          value={config.team_location_enabled}
          onChange={(isOn) => void update({ team_location_enabled: isOn })}
        />
      </div>
    </Section>
  )
}
