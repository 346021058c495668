import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useRows } from '~/modules/people/services/useRows'
import { weekdayOptions } from '~/modules/people/services/weekdays'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { typedList } from '~/packages/core/languages/typedList'
import { shiftsQuery, sitesQuery, type Requirement } from '~/modules/people/roster/rosterData'

type Props = { rule: Requirement | undefined; onClose: () => void }

/** How many people are needed where and when. */
export function RequirementDialog({ rule, onClose }: Props) {
  const { t, i18n } = useTranslation('roster')
  const workspaceId = useWorkspaceId()
  const [id] = useState(() => rule?.id ?? crypto.randomUUID())
  const { data: sites = [] } = useQuery(sitesQuery(workspaceId))
  const { data: shifts = [] } = useQuery(shiftsQuery(workspaceId))
  const { save } = useRows('workforce_staffing_requirements')
  const form = useForm(
    {
      site: rule?.site_id ?? '',
      shift: rule?.shift_id ?? '',
      day: rule?.day_of_week ? String(rule.day_of_week) : '',
      min: (rule?.min_staff ?? 1) as number | null,
      max: (rule?.max_staff ?? null) as number | null,
      skills: rule?.required_skills.join(', ') ?? '',
    },
    ({ min, max }) => ({
      min: min === null && t('countless', 'Enter a number'),
      max: max !== null && max < (min ?? 0) && t('maxOrder', 'This is less than the minimum'),
    }),
  )
  const { values, field } = form
  const store = () =>
    form.check() &&
    save.mutate(
      {
        row: {
          id,
          site_id: values.site || null,
          shift_id: values.shift || null,
          day_of_week: values.day ? Number(values.day) : null,
          min_staff: values.min ?? 0,
          max_staff: values.max,
          required_skills: typedList(values.skills),
        },
      },
      { onSuccess: onClose },
    )
  return (
    <Dialog
      title={rule ? t('editRequirement', 'Edit rule') : t('newRequirement', 'New rule')}
      onClose={onClose}
      action={{
        label: rule ? t('common:saveChanges', 'Save changes') : t('createRequirement', 'Create rule'),
        loading: save.isPending,
        onClick: store,
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Select
          {...field('shift')}
          label={t('shift', 'Shift')}
          options={[
            { value: '', label: t('eachShift', 'Each shift') },
            ...shifts.map(({ id: value, name }) => ({ value, label: name })),
          ]}
        />
        <Select
          {...field('day')}
          label={t('day', 'Day')}
          options={[{ value: '', label: t('eachDay', 'Each day') }, ...weekdayOptions(i18n.language)]}
        />
        <Select
          {...field('site')}
          label={t('site', 'Site')}
          options={[
            { value: '', label: t('siteless', 'Everywhere') },
            ...sites.map(({ id: value, name }) => ({ value, label: name })),
          ]}
        />
        <TextField
          {...field('skills')}
          label={t('skills', 'Skills needed')}
          placeholder={t('commas', 'Separated by commas')}
        />
        <NumberField {...field('min')} required min={0} max={999} decimals={0} label={t('least', 'At least')} />
        <NumberField {...field('max')} min={0} max={999} decimals={0} label={t('most', 'At most')} />
      </div>
    </Dialog>
  )
}
