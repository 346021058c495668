/*
 * Edits the fields of one policy, either a new one or one passed in, and saves them through
 * usePolicyChanges. The form starts from the policy or from defaults, checks that there is a
 * title, and then normalises the values into columns before they are sent. A new policy is sent
 * whole, an existing one as its changes against the first values. After a successful save the
 * caller's onDone takes over, or else the form goes to the address of the saved policy.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { policyAddress, policyCategories } from '~/modules/people/services/policies'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changesOf } from '~/shared/records/changesOf'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { FormSection } from '~/shared/ui/FormSection'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import type { Policy } from './policiesData'
import { usePolicyChanges } from './usePolicies'

/**
 * Turns form values into what is stored: title, description and department are trimmed, and a
 * blank description or department becomes null. A description of two spaces is stored as null,
 * while " Leave " as a title becomes "Leave". The other fields, the content among them, pass
 * through untouched.
 */
const columnsOf = <Form extends { title: string; description: string; department: string }>(form: Form) => ({
  ...form,
  title: form.title.trim(),
  description: form.description.trim() || null,
  department: form.department.trim() || null,
})

/** The text of a policy, and for whom it holds. */
export function PolicyForm({ policy, onDone }: { policy?: Policy; onDone?: () => void }) {
  const { t } = useTranslation('policies')
  const navigate = useNavigate()
  const { entities } = useSelectedEntity()
  const { save } = usePolicyChanges()
  // The id of a new policy is made here, once per mounted form. A second try after a failed save
  // therefore sends the same id, and the address to go to afterwards is known without reading it
  // from the answer.
  const [id] = useState(() => policy?.id ?? crypto.randomUUID())
  // Text fields hold '' where the policy has null, and columnsOf turns that back into null on
  // saving. Dates and the entity keep null in the form. The second argument yields a message for a
  // title that is blank after trimming, and false for one that is fine.
  const form = useForm(
    {
      title: policy?.title ?? '',
      description: policy?.description ?? '',
      category: policy?.category ?? 'general',
      content: policy?.content ?? '',
      status: policy?.status ?? 'draft',
      requires_acknowledgment: policy?.requires_acknowledgment ?? false,
      effective_date: policy?.effective_date ?? null,
      review_date: policy?.review_date ?? null,
      entity_id: policy?.entity_id ?? null,
      department: policy?.department ?? '',
    },
    ({ title }) => ({ title: !title.trim() && t('nameless', 'Give the policy a name') }),
  )
  const { values, field, change } = form
  const categories = useTextOptions(policyCategories)
  // Nothing is sent unless the check passes. Both the current and the first values go through
  // columnsOf before they are compared; otherwise a stored null would be set against an empty
  // field's '' and look like an edit.
  const keep = () => {
    if (!form.check()) return
    const row = columnsOf(values)
    // With onDone the form stays on the same address and the caller decides what comes next.
    // Without it the address is replaced, so that going back does not lead to the empty form for a
    // new policy.
    save.mutate(
      { id, values: policy ? changesOf(row, columnsOf(form.first), policy) : row },
      { onSuccess: () => (onDone ? onDone() : void navigate(policyAddress(id), { replace: true })) },
    )
  }
  // The question on leaving stays quiet while saving and also after success, since the values
  // still differ from the first ones when the form moves on. The entity choice appears only if
  // there are entities, and its '' option stands for null, meaning all of them. For an existing
  // policy the button names the next version, so one at version 3 reads "Save as v4"; that number
  // is only a label and is not among the values sent.
  return (
    <div className="pb-8">
      <LeaveQuestion isChanged={form.isChanged()} isSaving={save.isPending || save.isSuccess} />
      <FormSection title={t('one', 'Policy')}>
        <TextField {...field('title')} required label={t('name', 'Name')} />
        <Select {...field('category')} label={t('kind', 'Kind')} options={categories} />
        <div className="sm:col-span-2">
          <TextField {...field('description')} label={t('summary', 'What it is about, in a sentence')} />
        </div>
        <div className="sm:col-span-2">
          <Textarea
            {...field('content')}
            rows={18}
            label={t('text', 'Text')}
            help={t('textHelp', 'A line that begins with ## is a heading, one with - an item of a list')}
          />
        </div>
      </FormSection>
      <FormSection title={t('holds', 'Who it applies to')}>
        {entities.length > 0 && (
          <Select
            label={t('company', 'Entity')}
            options={[
              { value: '', label: t('everybody', 'All entities') },
              ...entities.map((one) => ({ value: one.id, label: one.entity_name })),
            ]}
            value={values.entity_id ?? ''}
            onChange={(company) => change({ entity_id: company || null })}
          />
        )}
        <TextField {...field('department')} label={t('department', 'Only for this department')} />
        <DatePicker {...field('effective_date')} label={t('from', 'In force from')} />
        <DatePicker {...field('review_date')} label={t('review', 'Next review')} />
        <div className="sm:col-span-2">
          <Checkbox
            {...field('requires_acknowledgment')}
            label={t('required', 'Everybody has to say that they have read it')}
          />
        </div>
      </FormSection>
      <div className="flex justify-end gap-2 border-t pt-6">
        {onDone && (
          <Button variant="ghost" onClick={onDone}>
            {t('common:cancel', 'Cancel')}
          </Button>
        )}
        <Button variant="primary" loading={save.isPending} onClick={keep}>
          {policy
            ? t('saveNext', 'Save as v{{version}}', { version: policy.version + 1 })
            : t('create', 'Create policy')}
        </Button>
      </div>
    </div>
  )
}
