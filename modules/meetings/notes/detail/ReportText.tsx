import { useTranslation } from '~/packages/core/languages/useTranslation'
import { partsOfReport } from './sessionReports'

/** What the headings of reports are called, by the words in which they are kept. */
export function useReportHeadings(): Record<string, string> {
  const { t } = useTranslation('notes')
  return {
    Subjective: t('report.said', 'What was said'),
    Objective: t('report.findings', 'Findings'),
    Assessment: t('report.diagnosis', 'Diagnosis'),
    Plan: t('report.next', 'Next steps'),
    'What was talked about': t('report.said', 'What was said'),
    'What was agreed': t('report.next', 'Next steps'),
    Reason: t('report.reason', 'Reason'),
    Findings: t('report.findings', 'Findings'),
    Recommendation: t('report.recommendation', 'Recommendation'),
  }
}

export function ReportText({ content }: { content: string }) {
  const names = useReportHeadings()
  return partsOfReport(content).map(([heading, text]) => (
    <div key={heading}>
      <h3 className="text-sm font-semibold">{names[heading] ?? heading}</h3>
      <p className="text-base wrap-anywhere whitespace-pre-wrap">{text}</p>
    </div>
  ))
}
