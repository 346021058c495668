import { useSearchParams } from 'react-router'
import { TimePage } from '~/modules/people/time/TimePage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { Tabs } from '~/shared/ui/Tabs'
import { BillableReport } from './BillableReport'
import { ContractReport } from './ContractReport'
import { EntriesReport } from './EntriesReport'
import { OutputReport } from './OutputReport'
import { periods } from './period'
import { ReportFilters } from './ReportFilters'
import { TeamReport } from './TeamReport'
import { useReport } from './useReport'

const reports = {
  people: TeamReport,
  entries: EntriesReport,
  contract: ContractReport,
  billable: BillableReport,
  output: OutputReport,
}
type ReportName = keyof typeof reports

/** Where the time of one's people went. Who leads nobody finds their own. */
export function ReportsScreen() {
  const { t } = useTranslation('time')
  const [params] = useSearchParams()
  const report = useReport()
  const asked = params.get('report') ?? ''
  const name = Object.hasOwn(reports, asked) ? (asked as ReportName) : 'people'
  const Shown = reports[name]
  return (
    <TimePage
      actions={
        <DropdownSelect
          label={t('periodLabel', 'Period')}
          options={useTextOptions(periods)}
          value={report.name}
          onChange={(next) => report.change('period', next)}
        />
      }
    >
      <div className="flex min-h-full flex-col">
        <div className="flex flex-wrap items-center gap-3 px-4 py-3 md:px-6">
          <Tabs
            variant="segmented"
            label={t('reportLabel', 'Report')}
            value={name}
            onChange={(next) => report.change('report', next === 'people' ? null : next)}
            tabs={[
              { value: 'people', label: t('report.people', 'Totals') },
              { value: 'entries', label: t('report.entries', 'Entries') },
              { value: 'contract', label: t('report.contract', 'Contract') },
              { value: 'billable', label: t('report.billable', 'Billable') },
              { value: 'output', label: t('report.output', 'Results') },
            ]}
          />
          <ReportFilters report={report} />
        </div>
        <Shown report={report} />
      </div>
    </TimePage>
  )
}
