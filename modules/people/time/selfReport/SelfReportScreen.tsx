import { useMutation, useQuery } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { ownRecordQuery } from '~/modules/people/services/ownRecord'
import { SelfReports } from '~/modules/people/services/SelfReports'
import { periodOf, periods, type PeriodName } from '~/modules/people/time/reports/period'
import { timeAddress } from '~/modules/people/time/timeData'
import { callAI } from '~/packages/core/ai/callAI'
import { NoAIProviderError } from '~/packages/core/ai/gatewayErrors'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { Select } from '~/shared/ui/Select'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { useToday } from '~/shared/ui/useToday'
import { Goals } from './Goals'
import { OwnFigures } from './OwnFigures'
import { normalizeSelfReport, suggestionMessages, type Objective } from './selfReport'
import { useOwnMetrics } from './useOwnMetrics'

const ratings = ['1', '2', '3', '4', '5']

const nothing = { title: '', summary: '', focus: [] as string[], working: '', better: '', rating: '', comment: '' }

const columnsOf = (values: typeof nothing, goals: Objective[]) => ({
  role_summary: values.summary.trim() || null,
  suggested_title: values.title.trim() || null,
  focus_areas: values.focus,
  generated_okrs: goals
    .filter(({ objective }) => objective.trim())
    .map((goal) => ({ ...goal, keyResults: goal.keyResults.filter(({ title }) => title.trim()) })),
  what_is_working: values.working.trim() || null,
  improvement_areas: values.better.trim() || null,
  relationship_rating: values.rating ? Number(values.rating) : null,
  relationship_comment: values.comment.trim() || null,
})

const sourceOf = (model?: string) => ({ ai_generated: model !== undefined, ai_model: model ?? null })

/** What somebody says of their own work in a period, with the goals that they take from it. */
export function SelfReportScreen() {
  const { t, i18n } = useTranslation('time')
  const today = useToday()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const refresh = useTableRefresh()
  const me = useQuery(ownRecordQuery(workspaceId, userId)).data?.[0]
  // The same report however often it is sent.
  const [id] = useState(() => crypto.randomUUID())
  const [name, setName] = useState<PeriodName>('thisQuarter')
  const period = periodOf(name, today)
  const metrics = useOwnMetrics(period, me?.id)
  const [goals, setGoals] = useState<Objective[]>([])
  const [model, setModel] = useState<string>()
  const form = useForm(nothing)
  const { values, field } = form
  const written = JSON.stringify([values, goals])
  const [kept, setKept] = useState(written)

  const suggest = useMutation({
    mutationFn: async () => {
      const messages = suggestionMessages(metrics, values.focus, i18n.language)
      const found = normalizeSelfReport(await callAI({ feature: 'write-self-report', messages }), 'default')
      if (!found) throw new Error(t('noSuggestion', 'The AI had nothing to suggest'))
      return found
    },
    onSuccess: (found) => {
      // It fills in what the person has not written themselves.
      form.change(({ title, summary }) => ({
        title: title.trim() ? title : found.suggestedTitle,
        summary: summary.trim() ? summary : found.roleSummary,
      }))
      setGoals((now) => [...now.filter(({ objective }) => objective.trim()), ...found.okrs])
      setModel(found.model)
    },
    onError: (error) =>
      showToast({
        kind: 'error',
        title:
          error instanceof NoAIProviderError
            ? t('noAi', 'AI is not available here yet. You can write all of it yourself')
            : t('suggestFailed', 'The AI could not be asked'),
        text: error instanceof NoAIProviderError ? undefined : reasonOf(error),
      }),
    meta: { tellsFailure: true },
  })
  const save = useMutation({
    mutationFn: async (adopts: boolean) => {
      const about = { period: name, period_start: period.from, period_end: period.to, metrics }
      const author = { workspace_id: workspaceId, user_id: userId, employee_id: me?.id ?? null }
      const row = { id, ...author, ...about, ...columnsOf(values, goals), ...sourceOf(model) }
      await backendClient.from('employee_improvement_reports').upsert(row).throwOnError()
      if (adopts) await backendClient.rpc('adopt_goals', { p_report_id: id }).throwOnError()
      return adopts
    },
    onMutate: () => written,
    onSuccess: (adopts, _, sent) => {
      setKept(sent)
      showToast({
        title: adopts
          ? t('goalsAdopted', 'Report saved, and its goals are yours now')
          : t('reportSaved', 'Report saved'),
      })
      return refresh('employee_goals', 'employee_improvement_reports')
    },
    meta: { failureTitle: t('reportNotSaved', 'The report could not be saved') },
  })
  const hasGoals = goals.some(({ objective }) => objective.trim())
  return (
    <Page
      title={t('selfReport', 'Self-report')}
      width="form"
      path={<BackToList href={timeAddress} label={t('toTime', 'Go to My time')} />}
      actions={
        <Button icon={Sparkles} loading={suggest.isPending} onClick={() => suggest.mutate()}>
          {t('suggest', 'Suggest with AI')}
        </Button>
      }
    >
      <LeaveQuestion isChanged={written !== kept} isSaving={save.isPending} />
      <FormSection
        title={t('periodLabel', 'Period')}
        text={t('periodText', 'Your figures of these months go along with the report')}
      >
        <Select
          hideLabel
          label={t('periodLabel', 'Period')}
          options={useTextOptions(periods)}
          value={name}
          onChange={setName}
        />
        <OwnFigures metrics={metrics} />
      </FormSection>
      <FormSection title={t('yourRole', 'Your role')}>
        <TextField {...field('title')} label={t('roleTitle', 'What would you call it?')} maxLength={80} />
        <Textarea {...field('summary')} label={t('roleSummary', 'What do you do?')} maxLength={600} />
        <TagInput {...field('focus')} label={t('focus', 'What matters most to you')} />
      </FormSection>
      <FormSection title={t('reflections', 'Looking back')}>
        <Textarea {...field('working')} label={t('working', 'What works well?')} />
        <Textarea {...field('better')} label={t('better', 'What should get better?')} />
        <Select
          {...field('rating')}
          label={t('rating', 'Working with your manager')}
          options={ratings.map((value) => ({ value, label: t('ofFive', '{{value}} of 5', { value }) }))}
        />
        <Textarea {...field('comment')} rows={2} label={t('ratingComment', 'What would you say about it?')} />
      </FormSection>
      <FormSection
        title={t('goals', 'Goals')}
        text={t('goalsText', 'Those you adopt are added to your record, with their measures')}
      >
        <Goals goals={goals} onChange={setGoals} />
      </FormSection>
      <div className="flex justify-end gap-2 border-t pt-4">
        <Button
          variant={hasGoals ? 'secondary' : 'primary'}
          loading={save.isPending && !save.variables}
          onClick={() => save.mutate(false)}
        >
          {t('saveReport', 'Save report')}
        </Button>
        {hasGoals && (
          <Button variant="primary" loading={save.isPending && save.variables} onClick={() => save.mutate(true)}>
            {t('saveAndAdopt', 'Save and adopt goals')}
          </Button>
        )}
      </div>
      <SelfReports />
    </Page>
  )
}
