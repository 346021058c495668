import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { ChartColumn, Settings2 } from 'lucide-react'
import { useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { EmptyState } from '~/shared/ui/EmptyState'
import { TextLink } from '~/shared/ui/TextLink'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { FilesTab } from './FilesTab'
import type { Insights } from './insights'
import { insightsQuery } from './insightsData'
import { Overview } from './Overview'
import { PeopleTab } from './PeopleTab'
import { ExportMenu } from './report/ExportMenu'
import { useInsightsExport } from './report/useInsightsExport'
import { TemplatesTab } from './TemplatesTab'
import { CompareToggle, TimeframeSelector } from './TimeframeSelector'
import { useBackfill } from './useBackfill'
import { useInsightsAddress } from './useInsightsAddress'

const CostsDialog = nextPart(() => import('./CostsDialog').then((file) => file.CostsDialog))

const tabs = ['overview', 'templates', 'people', 'files'] as const
type Tab = (typeof tabs)[number]

const first = ([insights]: Insights[]): Insights => {
  if (!insights) throw new Error('The figures are not open to this person')
  return insights
}

/** What the brand is used for, and what that saves. */
export function InsightsScreen() {
  const { t } = useTranslation('insights')
  const workspaceId = useWorkspaceId()
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const address = useInsightsAddress()
  const { timeframe, days, isCompared, inSameTime } = address
  const tab: Tab = tabs.find((one) => pathname.endsWith(`/${one}`)) ?? 'overview'
  const query = useQuery({ ...insightsQuery(workspaceId, days), select: first, placeholderData: keepPreviousData })
  const canManage = useModuleAccess().canAccess('assets', 'manage')
  const [isCosting, setCosting] = useState(false)
  const backfill = useBackfill()
  const chart = useRef<HTMLDivElement>(null)
  const { data: insights } = query
  const exports = useInsightsExport({ insights, address, chart })

  const labels: Record<Tab, string> = {
    overview: t('overview', 'Overview'),
    templates: t('templates', 'Templates'),
    people: t('people', 'People'),
    files: t('filesTab', 'Files'),
  }
  const counts: Partial<Record<Tab, number>> = insights
    ? { templates: insights.templates, people: insights.people, files: insights.files }
    : {}
  const open = (next: Tab) =>
    void navigate(inSameTime(next === 'overview' ? '/brand/insights' : `/brand/insights/${next}`))
  const isEmpty = insights?.has_events === false
  const isOverview = tab === 'overview'
  return (
    <Page
      title={t('nav:insights', 'Insights')}
      ground="sheet"
      scrolls={isOverview || isEmpty}
      actions={
        <>
          {!isEmpty && isOverview && <CompareToggle value={isCompared} onChange={address.setCompared} />}
          {!isEmpty && <TimeframeSelector value={timeframe} onChange={address.setTimeframe} />}
          {canManage && (
            <IconButton
              icon={Settings2}
              label={t('costs', 'What things cost')}
              disabled={!insights}
              onClick={() => setCosting(true)}
            />
          )}
          {!isEmpty && (
            <ExportMenu
              onExportPDF={exports.writePdf}
              onExportCSV={isOverview || tab === 'templates' ? exports.writeCsv : undefined}
              disabled={!insights}
              isBusy={exports.isBusy}
            />
          )}
        </>
      }
    >
      {isEmpty ? (
        <EmptyState
          icon={ChartColumn}
          title={t('nothingYet', 'Nothing to count yet')}
          text={t(
            'nothingYetText',
            'Here you will see what templates save, who uses them and which brand files are used most, once somebody begins a project or downloads a brand file',
          )}
          actions={
            <TextLink isStrong size="sm" to="/create/templates">
              {t('chooseTemplate', 'Choose a template')}
            </TextLink>
          }
        />
      ) : (
        <>
          <Tabs
            label={t('parts', 'Parts of Insights')}
            isPageWide
            tabs={tabs.map((value) => ({ value, label: labels[value], count: counts[value] }))}
            value={tab}
            onChange={open}
          />
          {isOverview && (
            <Overview
              {...{ query, isCompared, days, inSameTime, chart }}
              onCosts={canManage ? () => setCosting(true) : undefined}
            />
          )}
          {tab === 'templates' && (
            <QueryView query={query} errorTitle={t('failed', 'The figures could not be loaded')}>
              {({ first_day }) => <TemplatesTab address={address} firstDay={first_day} />}
            </QueryView>
          )}
          {tab === 'people' && <PeopleTab address={address} />}
          {tab === 'files' && <FilesTab address={address} />}
        </>
      )}
      {isCosting && insights && (
        <CostsDialog
          currency={insights.currency}
          backfill={backfill}
          today={insights.last_day}
          onClose={() => setCosting(false)}
        />
      )}
    </Page>
  )
}
