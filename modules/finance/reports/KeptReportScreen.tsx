import { useQuery } from '@tanstack/react-query'
import { Printer } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useParams } from 'react-router'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject } from '~/packages/db/jsonObject'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { ScrollRegion } from '~/shared/ui/ScrollRegion'
import { writeRange, type Sheet } from '~/packages/core/reports/sheet'
import { ReportsLink } from './ReportsLink'
import { SheetTable } from './SheetTable'
import { keptReportQuery } from './statementsData'
import { usePrintReport } from './usePrintReport'
import { MarkedText } from '~/shared/ui/MarkedText'

/** A report with the figures that it had when somebody kept it. */
export function KeptReportScreen() {
  const { t, i18n } = useTranslation('reports')
  const { id = '' } = useParams()
  const scroller = useRef<HTMLDivElement>(null)
  const print = usePrintReport()
  const query = useQuery(keptReportQuery(useWorkspaceId(), id))
  const report = query.data
  const sheets = (jsonObject(report?.data).sheets ?? []) as unknown as Sheet[]
  const period =
    report?.period_start && report.period_end
      ? writeRange({ startDate: report.period_start, endDate: report.period_end }, i18n.language)
      : ''
  const title = report?.name ?? t('report', 'Report')
  return (
    <Page
      title={title}
      ground="sheet"
      scrolls={false}
      path={<ReportsLink />}
      actions={
        report && (
          <IconButton
            icon={Printer}
            label={t('print', 'Print')}
            onClick={() => print(report.report_type, sheets, { title, period }, report.entity_id)}
          />
        )
      }
    >
      <ScrollRegion ref={scroller} className="scroll-region pb-8">
        <LedgerView query={query} errorTitle={t('oneFailed', 'This report could not be loaded')}>
          {() =>
            report ? (
              <>
                <p className="px-4 pb-3 text-sm text-muted-foreground md:px-6">
                  <MarkedText
                    text={t('asKept', 'The figures as they were saved {{when}}')}
                    values={{ when: <Moment value={report.generated_at} /> }}
                  />
                </p>
                {sheets.map((sheet) => (
                  <SheetTable
                    key={sheet.currency + sheet.columns.length}
                    label={title}
                    sheet={sheet}
                    scroller={scroller}
                  />
                ))}
              </>
            ) : (
              <EmptyState title={t('missing', 'This report no longer exists, or you do not have access')} />
            )
          }
        </LedgerView>
      </ScrollRegion>
    </Page>
  )
}
