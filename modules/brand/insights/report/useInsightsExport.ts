import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { RefObject } from 'react'
import { languageOfTag } from '~/packages/core/languages/formats'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject } from '~/packages/db/jsonObject'
import { logoInPixels } from '~/shared/brand/logoInPixels'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { saveCsvAs } from '~/shared/records/csv'
import { writeDay } from '~/shared/ui/days'
import { writeMoney } from '~/shared/ui/money'
import { numberFormat } from '~/shared/ui/numberFormat'
import { showToast } from '~/shared/ui/showToast'
import { changeOf, type Figures, figuresOf, type Insights } from '~/modules/brand/insights/insights'
import { templateUseQuery } from '~/modules/brand/insights/insightsData'
import { savedSentence } from '~/modules/brand/insights/savedSentence'
import type { useInsightsAddress } from '~/modules/brand/insights/useInsightsAddress'
import { useReportTables } from './useReportTables'

type Shown = {
  insights: Insights | undefined
  address: ReturnType<typeof useInsightsAddress>
  chart: RefObject<HTMLElement | null>
}

/** Takes along what Insights shows: all of it as a report, or the table of templates. */
export function useInsightsExport({ insights, address, chart }: Shown) {
  const { t, i18n } = useTranslation('insights')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { branding } = useWorkspaceBranding()
  const { currentWorkspace } = useCurrentWorkspace()
  const { days, wish, isCompared } = address
  const readTables = useReportTables(days)
  const number = (value: number) => value.toLocaleString(i18n.language)
  const used = t('templateDetail.actions.used', 'Used')
  const total = t('reports.csvColumnTotal', 'Total')

  const pdf = useMutation({
    mutationFn: async (shown: Insights) => {
      const [{ captureChartForPdf }, { writeReportAside }] = await Promise.all([
        import('./captureChartForPdf'),
        import('./writeReportAside'),
      ])
      const charts = [await captureChartForPdf(chart)]
      const { now, before } = figuresOf(shown)
      const change = (name: keyof Figures) => {
        const value = changeOf(now[name], before[name])
        return isCompared && value !== undefined
          ? `${value > 0 ? '+' : ''}${numberFormat(i18n.language, 1, 1).format(value)}%`
          : undefined
      }
      const span = [shown.first_day, shown.last_day].map((day) => writeDay(day, i18n.language)).join(' – ')
      const title = t('nav:insights', 'Insights')
      const logo = branding.logo_url
      const file = await writeReportAside({
        branding: { ...branding, logo_url: logo ? await logoInPixels(logo) : null },
        company: jsonObject(currentWorkspace?.settings.company_details),
        title,
        language: languageOfTag(i18n.language),
        subtitle: span,
        sentence: savedSentence(shown, t, i18n.language),
        figures: [
          {
            label: t('saved', 'Saved'),
            value: writeMoney(now.saved, shown.currency, i18n.language),
            note: change('saved'),
          },
          { label: t('templatesUsed', 'Templates used'), value: number(now.used), note: change('used') },
          { label: t('projectsBegun', 'Projects begun'), value: number(now.begun), note: change('begun') },
          {
            label: t('peopleActive', 'People active'),
            value: t('peopleOfSeats', '{{people}} of {{seats}}', {
              people: number(now.people),
              seats: number(shown.seats),
            }),
            note: change('people'),
          },
        ],
        charts,
        tables: await readTables(),
        footer: `${currentWorkspace?.name ?? ''} · ${title} · ${span}`,
        pageOf: t('i18n.pageOf', 'Page {{page}} of {{total}}'),
      })
      await saveBlobToDevice(file, `insights-${shown.first_day}-${shown.last_day}.pdf`)
    },
    onSuccess: () => showToast({ title: t('reports.pdfExported', 'Report saved') }),
    meta: { failureTitle: t('reports.pdfFailed', 'The report could not be written') },
  })

  const csv = useMutation({
    mutationFn: async (shown: Insights) => {
      const rows = await queryClient.fetchQuery(templateUseQuery(workspaceId, days, wish))
      if (rows.length === 0) return false
      const head = [
        t('reports.csvColumnTemplate', 'Template'),
        used,
        t('templateDetail.actions.edited', 'Edited'),
        t('templateDetail.actions.duplicated', 'Duplicated'),
        t('templateDetail.actions.downloaded', 'Downloaded'),
        t('templateDetail.actions.shared', 'Shared'),
        total,
      ]
      const lines = rows.map((row) => [
        row.template_name || t('globalInsights.untitled', 'Untitled'),
        ...[
          row.used_count,
          row.edited_count,
          row.duplicated_count,
          row.downloaded_count,
          row.shared_count,
          row.total_actions,
        ].map(String),
      ])
      await saveCsvAs(`studio-insights-${shown.first_day}-${shown.last_day}`, [head, ...lines])
      return true
    },
    onSuccess: (isSaved) =>
      showToast(
        isSaved
          ? { title: t('reports.csvExported', 'CSV exported') }
          : { kind: 'info', title: t('reports.noDataToExport', 'No data to export') },
      ),
    onError: () => showToast({ kind: 'error', title: t('reports.exportFailed', 'Export failed') }),
    meta: { tellsFailure: true },
  })
  return {
    writePdf: () => insights && pdf.mutate(insights),
    writeCsv: () => insights && csv.mutate(insights),
    isBusy: pdf.isPending || csv.isPending,
  }
}
