/*
 * Shows the terms of a contract as fields of the editor's form, which it receives and changes but
 * never saves. On request it looks up the legal rules for the entity and the kind of work and
 * lists the awards found. Applying one writes its terms into the form, where they can still be
 * changed. Only the list of awards is kept here; everything else lives in the form.
 */
import { Scale } from 'lucide-react'
import { useState } from 'react'
import { useAccrualOptions } from '~/modules/people/setup/leave/useAccrualOptions'
import { useRegulations, type Award } from '~/modules/people/setup/leave/useRegulations'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import type { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { FormSection } from '~/shared/ui/FormSection'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { termsOfAward, type ArrangementForm } from './arrangementForm'

type Form = ReturnType<typeof useForm<ArrangementForm>>
/**
 * The names of those form fields that hold a number or null. The mapped type turns each other
 * field into never, which vanishes from the union, so count cannot be called for a text or a
 * checkbox.
 */
type NumberName = {
  [Name in keyof ArrangementForm]: ArrangementForm[Name] extends number | null ? Name : never
}[keyof ArrangementForm]

/** Leave, trial period and notice of a contract, which can begin with what the law grants. */
export function ArrangementTerms({ form: { values, field, change } }: { form: Form }) {
  const { t } = useTranslation('hrSetup')
  const accruals = useAccrualOptions()
  const { entities } = useWorkspaceEntities()
  // A copy of what the lookup found, kept apart from the mutation so that applying an award can
  // empty the list.
  const [awards, setAwards] = useState<Award[]>([])
  // A contract for all entities has no entity_id, so the first entity of the workspace decides
  // which law is looked up. Without entities this passes undefined.
  const law = useRegulations(entities.find(({ id }) => id === values.entity_id) ?? entities[0], values.contract_type)
  // Overwrites the terms that termsOfAward returns, including those typed in before. Nothing is
  // stored yet, which is why the toast asks to review and save.
  const apply = (award: Award) => {
    change(termsOfAward(award))
    setAwards([])
    showToast({
      title: t('law.applied', 'Applied defaults from "{{name}}" — review and save', { name: award.award_name }),
    })
  }
  const [days, months] = [t('days', 'days'), t('months', 'months')]
  // One number field with the limits that all terms share: from 0 to 1000 with two decimals, so
  // half a day can be entered as 0.5. The unit is days unless given, as for the trial period and
  // the notice.
  const count = (name: NumberName, label: string, unit = days) => (
    <NumberField {...field(name)} min={0} max={1000} decimals={2} unit={unit} label={label} />
  )
  // The button for the law appears only when law.isHeld is true, and the lookup runs only on a
  // click. The limit for carried over days is shown only while carrying over is ticked; unticking
  // hides the field without clearing its number.
  return (
    <FormSection
      title={t('terms.title', 'Terms')}
      text={t('terms.text', 'The annual leave applies to whoever has this contract, unless a policy says otherwise')}
    >
      {law.isHeld && (
        <div className="sm:col-span-2">
          <Button
            icon={Scale}
            loading={law.find.isPending}
            onClick={() => law.find.mutate(undefined, { onSuccess: setAwards })}
          >
            {t('law.open', 'Fill in from the law')}
          </Button>
        </div>
      )}
      {awards.map((award) => (
        <div
          key={award.award_name}
          className="flex flex-wrap items-center gap-3 rounded-md bg-muted px-3 py-2.5 text-sm sm:col-span-2"
        >
          <span className="min-w-56 flex-1">
            <span className="block font-medium">{award.award_name}</span>
            <span className="text-muted-foreground">
              {t('law.preview', '{{annual}} days of annual leave, {{sick}} days of sick leave, as of {{year}}', {
                annual: award.annual_leave_days,
                sick: award.sick_leave_days,
                year: String(award.year),
              })}
            </span>
          </span>
          <Button size="sm" onClick={() => apply(award)}>
            {t('law.apply', 'Apply')}
          </Button>
        </div>
      ))}
      {count('annual_leave_days', t('terms.annual', 'Annual leave'))}
      {count('sick_leave_days', t('terms.sick', 'Sick leave'))}
      {count('hospitalisation_leave_days', t('terms.hospital', 'Time in hospital'))}
      {count('compassionate_leave_days', t('terms.compassionate', 'Compassionate leave'))}
      {count('maternity_leave_days', t('terms.maternity', 'Maternity leave'))}
      {count('paternity_leave_days', t('terms.paternity', 'Paternity leave'))}
      {count('probation_months', t('terms.probation', 'Trial period'), months)}
      {count('notice_period_months', t('terms.notice', 'Notice period'), months)}
      <Select {...field('leave_accrual_method')} label={t('policy.accrual', 'Earned')} options={accruals} />
      {values.leave_carry_over && count('max_carry_over_days', t('policy.carryOver', 'Carried over at most'))}
      <div className="grid gap-2.5 sm:col-span-2 sm:grid-cols-2">
        <Checkbox {...field('leave_carry_over')} label={t('terms.carryOver', 'Unused leave is carried over')} />
        <Checkbox {...field('unpaid_leave_allowed')} label={t('terms.unpaid', 'Unpaid leave is possible')} />
      </div>
    </FormSection>
  )
}
