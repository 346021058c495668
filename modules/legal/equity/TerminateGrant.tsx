import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { Textarea } from '~/shared/ui/Textarea'
import { leaverTerms, termsOf } from './equity'
import { lastDayQuery, type ListedGrant } from './equityData'
import { equityToday } from './shares'
import { useEquityGrants } from './useEquityGrants'
import { useNameOptions } from './useNameOptions'

/** Ends the grant of somebody who leaves, by what was agreed for that. */
export function TerminateGrant({ grant, onClose }: { grant: ListedGrant; onClose: () => void }) {
  const { t } = useTranslation('equity')
  const { nameOf } = useNameOptions()
  const { terminateGrant } = useEquityGrants()
  const [leaver, setLeaver] = useState<'good' | 'bad'>('good')
  const [typed, setDate] = useState<string | null>()
  const lastDay = useQuery(lastDayQuery(grant.stakeholder_id)).data?.[0]?.employees?.end_date
  const today = equityToday()
  const date = typed === undefined ? (lastDay && lastDay < today ? lastDay : today) : typed
  const [reason, setReason] = useState('')
  const { leaver_good, leaver_bad } = termsOf(grant.conditions)
  return (
    <Dialog
      title={t('grant.leavesTitle', 'End the grant of {{name}}?', { name: grant.grantee_name ?? '' })}
      text={t('grant.leavesText', 'What they don’t keep returns to the pool. This cannot be undone.')}
      action={{
        label: t('grant.end', 'End grant'),
        danger: true,
        loading: terminateGrant.isPending,
        disabled: !date,
        onClick: () =>
          date &&
          terminateGrant.mutate(
            { grantId: grant.id, isGoodLeaver: leaver === 'good', date, reason },
            { onSuccess: onClose },
          ),
      }}
      onClose={onClose}
    >
      <div className="grid gap-4">
        <RadioGroup
          label={t('terms.how', 'How do they leave?')}
          options={[
            {
              value: 'good',
              label: t('terms.good', 'Leaves on good terms'),
              note: nameOf(leaverTerms, leaver_good),
            },
            {
              value: 'bad',
              label: t('terms.bad', 'Leaves on bad terms'),
              note: nameOf(leaverTerms, leaver_bad),
            },
          ]}
          value={leaver}
          onChange={setLeaver}
        />
        <DatePicker required label={t('terms.lastDay', 'Last day')} max={today} value={date} onChange={setDate} />
        <Textarea label={t('reason', 'Reason')} rows={2} value={reason} onChange={setReason} />
      </div>
    </Dialog>
  )
}
