import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CircleCheck, Database, MapPin, Play, Trash2, TriangleAlert } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { useRecordList } from '~/shared/records/useRecordList'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { contactList, migrationPeriods } from './contactMigration'
import {
  currentRunQuery,
  cursorQuery,
  refreshMigrationQueries,
  runsQuery,
  segmentsQuery,
  sourceQuery,
  type SourceStats,
} from './contactMigrationData'
import { ContactsTab } from './ContactsTab'
import { CurrentRun } from './CurrentRun'
import { MigrationStatTile } from './MigrationStatTile'
import { PeriodSelect } from './PeriodSelect'
import { RunsTab } from './RunsTab'
import { SchedulesTab } from './SchedulesTab'
import { SegmentBars } from './SegmentBars'
import { StartDialog } from './StartDialog'
import { useMigrationReset } from './useContactMigration'

const sumOf = (segments: { contact_count: number }[] | undefined) =>
  segments?.reduce((sum, { contact_count }) => sum + contact_count, 0)

/** Where the contacts of the old platform stand: how many there are, what is here, and the work that brings the rest. */
export function ContactMigrationScreen() {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const control = useRecordList(contactList)
  const [periods] = useState(() => migrationPeriods())
  const [periodId, setPeriodId] = useState('all')
  const [isStarting, setStarting] = useState(false)
  const operatorAreas = useOperatorAreas()
  const period = periods.find(({ value }) => value === periodId) ?? periods[0]!
  const run = useQuery({
    ...currentRunQuery,
    refetchInterval: ({ state }) => (state.data?.length ? 3000 : false),
  })
  const current = run.data?.[0]
  const { data: cursor } = useQuery(cursorQuery)
  const { data: source } = useQuery(sourceQuery)
  const isRunning = current !== undefined
  const all = useQuery({ ...segmentsQuery(periods[0]!), refetchInterval: isRunning ? 3000 : false })
  const here = sumOf(all.data)
  // Once a run has ended all figures are read anew.
  useEffect(() => (isRunning ? () => void refreshMigrationQueries(queryClient) : undefined), [isRunning, queryClient])
  const segments = useQuery(segmentsQuery(period)).data
  const view = control.state.view
  const mayDelete = opensArea(operatorAreas, 'purge')
  const tabs = [
    { value: 'runs', label: t('migration.runs', 'Runs') },
    { value: 'contacts', label: t('migration.contacts', 'Contacts'), count: here },
    { value: 'segments', label: t('migration.segments', 'Segments') },
    { value: 'schedules', label: t('migration.schedules', 'Schedules') },
  ]
  return (
    <Page
      title={t('nav:contactMigration', 'Contact Migration')}
      ground="sheet"
      scrolls={false}
      actions={
        <Button
          variant="primary"
          icon={Play}
          disabled={!cursor || !run.isSuccess || isRunning || source?.status === 'not_connected'}
          onClick={() => setStarting(true)}
        >
          {t('migration.start', 'Start migration')}
        </Button>
      }
    >
      <div className="grid shrink-0 gap-3 px-4 pb-4 md:px-6">
        <Figures here={here} cursor={cursor} source={source} />
        {current && (
          <CurrentRun
            run={current}
            readAt={run.dataUpdatedAt}
            here={here ?? 0}
            source={source?.total_contacts}
            mayStop={opensArea(operatorAreas, 'people')}
          />
        )}
      </div>
      <Tabs
        isPageWide
        label={t('nav:contactMigration', 'Contact Migration')}
        tabs={tabs}
        value={view}
        onChange={(next) => control.change({ view: next })}
      />
      {(view === 'runs' || view === 'segments') && (
        <div className="flex shrink-0 px-4 py-2 md:px-6">
          <PeriodSelect periods={periods} selectedPeriod={periodId} onPeriodChange={setPeriodId} />
        </div>
      )}
      {view === 'runs' && <RunsTab period={period} current={current} mayDelete={mayDelete} />}
      {view === 'contacts' && <ContactsTab control={control} total={here} />}
      {view === 'segments' && (
        <div className="scroll-region px-4 pb-6 md:px-6">
          {segments && (
            <SegmentBars
              segments={segments}
              selectedSegment={control.state.filters.segment?.[0]}
              onSegmentClick={(name) =>
                control.change({ view: name ? 'contacts' : view, filters: name ? { segment: [name] } : {} })
              }
            />
          )}
        </div>
      )}
      {view === 'schedules' && <SchedulesTab mayChange={opensArea(operatorAreas, 'workspaces')} />}
      {mayDelete && <ResetBar contacts={here ?? 0} isRunning={isRunning} />}
      {isStarting && cursor && <StartDialog {...cursor} onClose={() => setStarting(false)} />}
    </Page>
  )
}

type FiguresProps = {
  here: number | undefined
  cursor: { cursor: number; gaps: { after_id: number; until_id: number }[] } | undefined
  source: SourceStats | undefined
}

function Figures({ here, cursor, source }: FiguresProps) {
  const { t } = useTranslation('admin')
  const { formatNumber } = useLocaleFormat()
  const total = source?.total_contacts ?? undefined
  const problem = [source?.error, source?.upstream_status, source?.upstream_body_preview].filter(Boolean).join(' · ')
  const sourceValue = () => {
    if (!source) return undefined
    if (source.status === 'not_connected') return t('migration.notConnected', 'Not connected')
    return source.total_contacts ?? t('migration.silent', 'No answer')
  }
  const missing = cursor?.gaps.reduce((sum, gap) => sum + gap.until_id - gap.after_id, 0) ?? 0
  return (
    <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
      <MigrationStatTile
        icon={Database}
        label={t('migration.atSource', 'On the old platform')}
        value={sourceValue()}
        subtext={problem || undefined}
        variant={source && source.status !== 'ok' ? 'warning' : 'info'}
      />
      <MigrationStatTile
        icon={CircleCheck}
        label={t('migration.here', 'Already here')}
        value={here}
        subtext={total && here !== undefined ? `${Math.floor((100 * here) / total)} %` : undefined}
        variant="success"
      />
      <MigrationStatTile
        icon={MapPin}
        label={t('migration.begins', 'Next run begins after')}
        value={cursor && (cursor.gaps[0]?.after_id ?? cursor.cursor)}
        subtext={
          source?.max_id ? t('migration.ofLast', 'of {{number}}', { number: formatNumber(source.max_id) }) : undefined
        }
      />
      <MigrationStatTile
        icon={TriangleAlert}
        label={t('migration.leftOut', 'Skipped positions')}
        value={cursor && missing}
        variant={missing > 0 ? 'warning' : 'default'}
      />
    </div>
  )
}

/** Apart from all else: what empties everything. */
function ResetBar({ contacts, isRunning }: { contacts: number; isRunning: boolean }) {
  const { t } = useTranslation('admin')
  const { formatNumber } = useLocaleFormat()
  const runs = useQuery(runsQuery(migrationPeriods()[0]!)).data?.length ?? 0
  const { confirmMigrationReset, isResetting } = useMigrationReset()
  const ask = async () => {
    const isMeant = await askToConfirm({
      title: t('migration.resetAsk', 'Reset the whole migration?'),
      text: t(
        'migration.resetWarning',
        'Contacts to delete: {{contacts}}. Runs to delete: {{runs}}. The next run begins at 0.',
        {
          contacts: formatNumber(contacts),
          runs: formatNumber(runs),
        },
      ),
      action: t('migration.resetIt', 'Reset'),
      danger: true,
    })
    if (isMeant) confirmMigrationReset()
  }
  return (
    <footer className="flex shrink-0 items-center justify-end border-t px-4 py-2 md:px-6">
      <Button size="sm" variant="ghost" icon={Trash2} loading={isResetting} disabled={isRunning} onClick={ask}>
        {t('migration.resetAll', 'Reset migration…')}
      </Button>
    </footer>
  )
}
