import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import {
  candidateName,
  recommendations,
  scorecardTemplates,
  type Recommendation,
} from '~/modules/people/recruitment/recruitment'
import type { WholeCandidate } from '~/modules/people/recruitment/recruitmentData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'

const points = ['1', '2', '3', '4', '5']

/** One colleague's view of a candidate, by the criteria of a template. */
export function ScorecardDialog({ candidate, onClose }: { candidate: WholeCandidate; onClose: () => void }) {
  const { t } = useTranslation('recruitment')
  const refresh = useTableRefresh()
  const [id] = useState(() => crypto.randomUUID())
  const { values, field, change } = useForm({
    template: 'general',
    scores: {} as Record<string, string>,
    notes: '',
    recommendation: 'neutral' as Recommendation,
  })
  const criteria = Object.entries(scorecardTemplates[values.template]?.criteria ?? {})
  const submit = useMutation({
    mutationFn: async () => {
      const given = criteria.flatMap(([name]) => (values.scores[name] ? [[name, Number(values.scores[name])]] : []))
      await backendClient
        .from('interview_scorecards')
        .upsert({
          id,
          workspace_id: candidate.workspace_id,
          candidate_id: candidate.id,
          template_id: values.template,
          scores: Object.fromEntries(given) as Record<string, number>,
          notes: values.notes.trim() || null,
          recommendation: values.recommendation,
        })
        .throwOnError()
    },
    onSuccess: async () => {
      showToast({ title: t('scorecard.done', 'Scorecard submitted') })
      await refresh('interview_scorecards')
      onClose()
    },
    meta: { failureTitle: t('scorecard.failed', 'The scorecard could not be saved') },
  })
  return (
    <Dialog
      title={t('scorecard.for', 'Scorecard for {{name}}', { name: candidateName(candidate) })}
      onClose={onClose}
      action={{
        label: t('scorecard.submit', 'Submit scorecard'),
        loading: submit.isPending,
        onClick: () => submit.mutate(),
      }}
    >
      <div className="grid gap-4">
        <Select
          {...field('template')}
          label={t('scorecard.template', 'Kind of interview')}
          options={Object.entries(scorecardTemplates).map(([value, { name }]) => ({
            value,
            label: t(name.key, name.english),
          }))}
        />
        <div className="grid gap-4 sm:grid-cols-2">
          {criteria.map(([name, { key, english }]) => (
            <SegmentedRadioGroup
              key={name}
              label={t(key, english)}
              options={points.map((value) => ({ value, label: value }))}
              value={values.scores[name]}
              onChange={(score) => change(({ scores }) => ({ scores: { ...scores, [name]: score } }))}
            />
          ))}
        </div>
        <Textarea {...field('notes')} rows={4} label={t('notes', 'Notes')} />
        <Select
          {...field('recommendation')}
          label={t('scorecard.recommendation', 'Would you hire them?')}
          options={(Object.keys(recommendations) as Recommendation[]).map((value) => {
            const { label, tone } = recommendations[value]
            return { value, label: t(label.key, label.english), tone }
          })}
        />
      </div>
    </Dialog>
  )
}
