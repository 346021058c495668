import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { employmentTypes, payFrequencies } from '~/shared/people/employee'
import { jobAddress, type Requisition } from '~/modules/people/recruitment/recruitment'
import { templatesQuery } from '~/modules/people/recruitment/recruitmentData'
import { useJobChanges } from '~/modules/people/recruitment/useRecruitment'
import { readCountry } from '~/packages/core/countries'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { changesOf } from '~/shared/records/changesOf'
import { useStoredForm } from '~/shared/records/useStoredForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { currenciesWith } from '~/shared/ui/currencies'
import { FormSection } from '~/shared/ui/FormSection'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { AdText } from './AdText'
import { jobColumns, jobFormOf } from './jobForm'

/** A job with its ad. Nothing is kept before it is saved. */
export function JobForm({ job }: { job?: Requisition }) {
  const currency = useWorkspaceCurrency()
  const { isLoading, selectedEntityId, selectedEntity } = useSelectedEntity()
  if (!currency || isLoading) return null
  return <Form job={job} currency={selectedEntity?.currency ?? currency} company={selectedEntityId} />
}

type Props = { job?: Requisition; currency: string; company: string | null }

function Form({ job, currency, company }: Props) {
  const { t, i18n } = useTranslation('recruitment')
  const navigate = useNavigate()
  const { entities } = useSelectedEntity()
  const { data: templates = [] } = useQuery(templatesQuery(useWorkspaceId()))
  const jobs = useJobChanges()
  const [id] = useState(() => job?.id ?? crypto.randomUUID())
  const stored = jobFormOf(job, currency, company)
  const form = useStoredForm(stored, ({ title, salary_min, salary_max }) => ({
    title: !title.trim() && t('job.nameless', 'Say what the job is called'),
    salary_max:
      salary_min !== null &&
      salary_max !== null &&
      salary_max < salary_min &&
      t('job.payTurned', 'This is less than the lowest pay'),
  }))
  const { values, field, change } = form
  const changes = changesOf(jobColumns(values), jobColumns(stored))
  const isSaving = jobs.save.isPending || jobs.change.isPending
  const types = useTextOptions(employmentTypes)
  const periods = useTextOptions(payFrequencies)
  const keep = () => {
    if (!form.check()) return
    // What a colleague has written into the other fields stays.
    if (job) return jobs.change.mutate({ id, ...changes })
    jobs.save.mutate(
      { id, ...jobColumns(values) },
      { onSuccess: () => void navigate(jobAddress(id), { replace: true }) },
    )
  }
  const money = {
    min: 0,
    currency: values.salary_currency,
    currencies: currenciesWith(values.salary_currency),
    onCurrencyChange: (salary_currency: string) => change({ salary_currency }),
  }
  return (
    <div className="pb-8">
      <FormSection title={t('job.about', 'The job')}>
        <TextField {...field('title')} required label={t('job.name', 'Title')} />
        <TextField {...field('department')} label={t('job.department', 'Department')} />
        <TextField {...field('location')} label={t('job.location', 'Location')} />
        <Select {...field('employment_type')} label={t('staff:typeLabel', 'Kind of work')} options={types} />
        <TextField {...field('experience_level')} label={t('job.experience', 'Experience')} />
        <NumberField {...field('positions_count')} min={1} decimals={0} label={t('job.positions', 'How many people')} />
        {entities.length > 1 && (
          <Select
            label={t('job.company', 'Entity')}
            placeholder={t('staff:pickCompany', 'Select entity')}
            options={entities.map((one) => ({
              value: one.id,
              label: `${one.legal_name || one.entity_name}${one.jurisdiction ? ` (${readCountry(one.jurisdiction, i18n.language)})` : ''}`,
            }))}
            value={values.entity_id}
            onChange={(entity_id) => change({ entity_id })}
          />
        )}
        {!job && templates.length > 0 && (
          <Select
            label={t('job.stages', 'Stages')}
            options={[
              { value: '', label: t('job.usualStages', 'The usual ones') },
              ...templates.map((one) => ({ value: one.id, label: one.name, note: one.stages.join(' · ') })),
            ]}
            value={values.template_id ?? ''}
            onChange={(template) => change({ template_id: template || null })}
          />
        )}
      </FormSection>
      <FormSection title={t('job.pay', 'Pay and benefits')}>
        <MoneyField {...field('salary_min')} {...money} label={t('job.payFrom', 'Lowest pay')} />
        <MoneyField {...field('salary_max')} {...money} label={t('job.payTo', 'Highest pay')} />
        <Select {...field('salary_frequency')} label={t('staff:pay.frequency', 'For')} options={periods} />
        <Textarea {...field('benefits')} rows={2} label={t('job.benefits', 'Benefits')} />
        <Textarea {...field('requirements')} rows={2} label={t('job.requirements', 'Requirements')} />
        <MoneyField
          {...field('referral_bonus')}
          min={0}
          currency={values.salary_currency}
          label={t('job.bonus', 'Bonus for a referral')}
          help={t('job.bonusHelp', 'For whoever recommends the person you hire')}
        />
      </FormSection>
      <AdText form={form} />
      <SaveBar isChanged={Object.keys(changes).length > 0} loading={isSaving} onDiscard={form.discard} onSave={keep} />
    </div>
  )
}
