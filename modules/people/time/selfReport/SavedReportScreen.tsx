import { colon } from '~/packages/core/languages/colon'
import { useQuery } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import type { ReactNode } from 'react'
import { useParams } from 'react-router'
import { goalUnits } from '~/modules/people/services/goalUnits'
import { timeAddress } from '~/modules/people/time/timeData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { jsonObject } from '~/packages/db/jsonObject'
import { Person } from '~/shared/people/Person'
import { BackToList } from '~/shared/ui/BackToList'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'
import { OwnFigures } from './OwnFigures'
import { storedGoals, type Metrics } from './selfReport'

const reportQuery = (id: string) =>
  backendQuery(['self-reports', 'one', id], () =>
    backendClient.from('employee_improvement_reports').select().eq('id', id),
  )
type Report = AnswerOf<typeof reportQuery>[number]

/** A saved report, for its writer, those above them and HR. */
export function SavedReportScreen() {
  const { t } = useTranslation('time')
  const { id = '' } = useParams()
  return (
    <Page
      title={t('selfReport', 'Self-report')}
      width="form"
      path={<BackToList href={`${timeAddress}/self-report`} label={t('toReports', 'Go to the self-reports')} />}
    >
      <QueryView
        query={useQuery(reportQuery(id))}
        errorTitle={t('savedReportFailed', 'The report could not be loaded')}
        empty={
          <EmptyState
            icon={SearchX}
            title={t('reportMissing', 'This report no longer exists, or you do not have access')}
          />
        }
      >
        {([report]) => report && <Saved report={report} />}
      </QueryView>
    </Page>
  )
}

const Words = ({ label, children }: { label: string; children: ReactNode }) =>
  children ? (
    <div className="text-sm sm:col-span-2">
      <h3 className="text-xs text-muted-foreground">{label}</h3>
      <p className="mt-0.5 whitespace-pre-line">{children}</p>
    </div>
  ) : null

function Saved({ report }: { report: Report }) {
  const { t, i18n } = useTranslation('time')
  const { user_id, period_start, period_end, focus_areas, relationship_rating: rating } = report
  const goals = storedGoals(report.generated_okrs)
  const days = [period_start, period_end].map((day) => writeDay(day, i18n.language)).join(' – ')
  return (
    <>
      <FormSection title={days}>
        <p className="text-sm sm:col-span-2">
          <Person id={user_id} />
        </p>
        <OwnFigures metrics={jsonObject(report.metrics) as Metrics} />
      </FormSection>
      <FormSection title={t('yourRole', 'Your role')}>
        <Words label={t('roleTitle', 'What would you call it?')}>{report.suggested_title}</Words>
        <Words label={t('roleSummary', 'What do you do?')}>{report.role_summary}</Words>
        <div className="flex flex-wrap gap-1.5 empty:hidden sm:col-span-2">
          {focus_areas.map((area) => (
            <Tag key={area}>{area}</Tag>
          ))}
        </div>
      </FormSection>
      <FormSection title={t('reflections', 'Looking back')}>
        <Words label={t('working', 'What works well?')}>{report.what_is_working}</Words>
        <Words label={t('better', 'What should get better?')}>{report.improvement_areas}</Words>
        <Words label={t('rating', 'Working with your manager')}>
          {rating && t('ofFive', '{{value}} of 5', { value: rating })}
        </Words>
        <Words label={t('ratingComment', 'What would you say about it?')}>{report.relationship_comment}</Words>
      </FormSection>
      {goals.length > 0 && (
        <FormSection title={t('goals', 'Goals')}>
          <ul className="grid gap-3 text-sm sm:col-span-2">
            {goals.map(({ objective, keyResults }) => (
              <li key={objective}>
                <p className="font-medium">{objective}</p>
                {keyResults.map(({ title, target, unit }) => {
                  const { key, english } = goalUnits[unit as keyof typeof goalUnits]
                  return (
                    <p key={title} className="text-muted-foreground">
                      {title}
                      {colon()}
                      {target.toLocaleString(i18n.language)} {t(key, english)}
                    </p>
                  )
                })}
              </li>
            ))}
          </ul>
        </FormSection>
      )}
    </>
  )
}
