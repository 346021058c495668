/*
 * Draws the first health tab: platform figures, things that may need attention, the latest
 * operator actions and the newest workspaces. HealthView waits for systemHealthQuery and passes
 * its result to Figures, so nothing below it appears before that answer. Figures and Attention
 * then each run one more query, for the AI totals and the overview counts, and these may arrive
 * later. Attention can also save a report, which it reads separately when asked.
 */
import { useQuery } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import type { ReactNode } from 'react'
import { ActorEmail } from '~/modules/operators/services/ActorEmail'
import { useLogWords } from '~/modules/operators/services/operatorLog'
import { WorkspaceName } from '~/modules/operators/services/WorkspaceName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveCsvAs } from '~/shared/records/csv'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { Day } from '~/shared/ui/Day'
import { ErrorState } from '~/shared/ui/ErrorState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { ScrollRegion } from '~/shared/ui/ScrollRegion'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'
import { writeCost } from './costs'
import {
  globalAiQuery,
  platformOverviewQuery,
  readPlatformReport,
  systemHealthQuery,
  type SystemHealth,
} from './healthData'
import { MarkedText } from '~/shared/ui/MarkedText'

/** What operators look at first. Without the database it says so, and shows no figure. */
export function HealthView() {
  const { t } = useTranslation('admin')
  const health = useQuery(systemHealthQuery)
  // Checked before QueryView gets the query. A failed refetch sets isError while the old data is
  // still held, so this replaces figures already on screen instead of leaving stale ones standing
  // as current.
  if (health.isError) {
    return (
      <ErrorState
        title={t('health.outage', 'The database does not answer')}
        text={t('health.outageText', 'The figures are unknown until it does. This page looks again every minute')}
        onRetry={() => void health.refetch()}
      />
    )
  }
  return (
    <ScrollRegion className="scroll-region pt-4">
      <QueryView query={health}>{(now) => <Figures now={now} />}</QueryView>
    </ScrollRegion>
  )
}

/**
 * Mounted only with an answer in hand, so the figures taken from now need no loading state. The AI
 * totals come from a query of their own and fill in later without holding up the rest.
 */
function Figures({ now }: { now: SystemHealth }) {
  const { t, i18n } = useTranslation('admin')
  const write = (number: number) => number.toLocaleString(i18n.language)
  // Null storage means no figure yet and shows a dash with the note 'Counted tonight'. A real 0 is
  // written as a size, which is why the test is for null and not for a falsy value.
  const { storageBytes, errorRate } = now
  // Intl multiplies by 100 for the percent style, while the rates arrive as percentages. Both are
  // therefore divided first: an errorRate of 2.5 becomes 0.025 and is written as 2.5% in English.
  // At most one decimal is kept.
  const percent = new Intl.NumberFormat(i18n.language, { style: 'percent', maximumFractionDigits: 1 })
  const { data: all } = useQuery(globalAiQuery)
  const wordsOf = useLogWords()
  // Undefined until the totals arrive, and also when the list is empty. The guards on ever then
  // leave both value and note out, rather than reading fields of nothing.
  const ever = all?.[0]
  return (
    <>
      <FigureStrip
        figures={[
          { label: t('workspaces.title', 'Workspaces'), value: write(now.workspaceCount) },
          { label: t('health.people', 'People'), value: write(now.totalUsers) },
          {
            label: t('health.storage', 'Storage'),
            value: storageBytes === null ? '–' : writeBytes(storageBytes, i18n.language),
            note: storageBytes === null ? t('health.countedTonight', 'Counted tonight') : undefined,
          },
          { label: t('health.signups', 'Sign-ups, last 24 hours'), value: write(now.recentSignups) },
        ]}
      />
      <FigureStrip
        figures={[
          {
            label: t('health.failedCalls', 'Failed AI calls, last 24 hours'),
            value: percent.format(errorRate / 100),
            note: t('health.ofCalls', 'of {{count}}', { count: now.totalAICalls }),
          },
          {
            label: t('health.answerTime', 'Answer time of the database'),
            value: t('health.milliseconds', '{{number}} ms', { number: write(now.dbResponseTime) }),
          },
          {
            label: t('health.aiEver', 'AI since the start'),
            value: ever && writeCost(ever.total_cost, 'USD', i18n.language),
            note:
              ever &&
              t('health.aiAnswered', '{{rate}} of {{number}} requests answered, in {{time}} ms', {
                rate: percent.format(ever.success_rate / 100),
                number: write(ever.total_calls),
                time: write(ever.avg_response_time),
              }),
          },
        ]}
      />
      <div className="grid grid-cols-1 gap-4 px-4 pt-2 pb-8 md:px-6 lg:grid-cols-2">
        <Attention />
        <Card title={t('health.lastActions', 'What operators did last')}>
          <ul className="pb-2">
            {now.recentEvents.map(({ id, action, target_name, actor_id, created_at }) => (
              <CardRow key={id}>
                <span className="min-w-0 flex-1 truncate first-letter:uppercase">
                  {wordsOf(action)}
                  {target_name && <span className="text-muted-foreground"> · {target_name}</span>}
                </span>
                <span className="hidden max-w-40 truncate text-xs text-muted-foreground sm:inline">
                  <ActorEmail id={actor_id} />
                </span>
                <span className="text-xs text-subtle-foreground">
                  <Moment value={created_at} />
                </span>
              </CardRow>
            ))}
            {now.recentEvents.length === 0 && <CardRow>{t('history.empty', 'Nothing yet')}</CardRow>}
          </ul>
        </Card>
        <Card title={t('health.newest', 'Newest workspaces')}>
          <ul className="pb-2">
            {now.newest.map(({ id, name, created_at }) => (
              <CardRow key={id}>
                <span className="min-w-0 flex-1 truncate">
                  <WorkspaceName id={id} name={name} />
                </span>
                <span className="text-xs text-subtle-foreground">
                  <Moment value={created_at} />
                </span>
              </CardRow>
            ))}
          </ul>
        </Card>
      </div>
    </>
  )
}

/** What may need somebody and what is there, with the way to save the headline figures. */
function Attention() {
  // The counts come from a query inside the card, so they load and fail apart from the figures
  // above, and the export button is there either way.
  const { t, i18n } = useTranslation('admin')
  const write = (number: number) => number.toLocaleString(i18n.language)
  // The success toast comes last, after both awaits, so it can't appear when reading or saving
  // failed. The first ten characters of the ISO string are the day in UTC, so near midnight the
  // file name may carry another day than the operator's own calendar.
  const save = async () => {
    await saveCsvAs(`platform-report-${new Date().toISOString().slice(0, 10)}`, await readPlatformReport())
    showToast({ title: t('health.exported', 'Platform report exported successfully') })
  }
  // Given to the catch on the button, which covers the whole of save: a failed read and a failed
  // write end in the same message.
  const failed = () => showToast({ kind: 'error', title: t('health.notExported', 'The report could not be exported') })
  return (
    <Card
      title={t('health.overview', 'Overview')}
      actions={
        <Button variant="ghost" size="sm" icon={Download} loading={false} onClick={() => save().catch(failed)}>
          {t('health.export', 'Export figures')}
        </Button>
      }
    >
      <QueryView query={useQuery(platformOverviewQuery)} size="panel">
        {(counts) => {
          // When this is empty, the row about platform keys has no note, and its count stands
          // alone.
          const oldest = counts.oldestCredentialUpdate
          // Each entry is one line of the card, in the order shown. The label is also the React
          // key, so no two may be the same. A tone marks a line only above zero: 0 suspended
          // workspaces stay neutral and 3 turn amber, while a single open warning is already red.
          const rows: [label: string, value: string, tone: Tone, note?: ReactNode][] = [
            [
              t('health.suspended', 'Suspended workspaces'),
              write(counts.suspendedWorkspaces),
              counts.suspendedWorkspaces > 0 ? 'amber' : 'neutral',
            ],
            [
              t('health.warnings', 'Open warnings'),
              write(counts.unresolvedAbuseFlags),
              counts.unresolvedAbuseFlags > 0 ? 'red' : 'neutral',
            ],
            [
              t('health.keys', 'Platform keys set'),
              t('health.keysOf', '{{set}} of {{all}}', {
                set: write(counts.configuredCredentials),
                all: write(counts.totalExpectedCredentials),
              }),
              'neutral',
              oldest && (
                <>
                  <MarkedText
                    text={t('health.oldestKey', 'The oldest is from {{when}}')}
                    values={{ when: <Day value={oldest} /> }}
                  />
                </>
              ),
            ],
            [t('health.apiKeys', 'Active API keys'), write(counts.activeApiKeys), 'neutral'],
            [
              t('health.operators', 'Operators'),
              write(counts.platformUserCount),
              'neutral',
              t('health.fullAccess', '{{count}} with full access', { count: counts.superAdminCount }),
            ],
            [t('health.actions', 'What operators did, last 24 hours'), write(counts.recentActivityCount), 'neutral'],
          ]
          // The value is drawn as a badge so that the tone can colour it. The badge gets the row's
          // label as its status and has no dot, since these are counts and not states.
          return (
            <ul className="pb-2">
              {rows.map(([label, value, tone, note]) => (
                <CardRow key={label}>
                  <span className="min-w-0 flex-1 truncate">
                    {label} {note && <span className="text-xs text-muted-foreground">{note}</span>}
                  </span>
                  <StatusBadge status={label} label={value} variant={tone} showDot={false} />
                </CardRow>
              ))}
            </ul>
          )
        }}
      </QueryView>
    </Card>
  )
}
