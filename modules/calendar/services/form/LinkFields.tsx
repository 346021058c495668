import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ContactPicker } from '~/shared/customers/ContactPicker'
import { DealPicker } from '~/shared/customers/DealPicker'
import { useEntityById } from '~/shared/customers/useEntityById'
import { ProjectPicker } from '~/shared/flow/projects/ProjectPicker'
import { Checkbox } from '~/shared/ui/Checkbox'
import type { EventFormProblems, EventFormValues } from './eventForm'

type Props = {
  values: EventFormValues
  onChange: (changes: Partial<EventFormValues>) => void
  problems: EventFormProblems
}

/** What an event is about, and whether its time counts. */
export function LinkFields({ values, onChange, problems }: Props) {
  const { t } = useTranslation('comms')
  const { data: contact } = useEntityById('contact', values.crmContactId)
  const { data: deal } = useEntityById('deal', values.dealId)
  const optionOf = (id: string | null, found: typeof contact) => id && { value: id, label: found?.label ?? '' }
  return (
    <>
      <ProjectPicker
        label={t('calendar.project', 'Project')}
        value={values.projectId}
        onChange={(projectId) => onChange({ projectId })}
        required={values.trackTime}
        problem={problems.projectId && t('calendar.projectMissing', 'Choose the project on which the time counts')}
      />
      <ContactPicker
        label={t('calendar.contact', 'Contact')}
        value={optionOf(values.crmContactId, contact) || null}
        onChange={(picked) => onChange({ crmContactId: picked?.value ?? null })}
      />
      <DealPicker
        label={t('calendar.deal', 'Deal')}
        value={optionOf(values.dealId, deal) || null}
        onChange={(picked) => onChange({ dealId: picked?.value ?? null })}
      />
      <Checkbox
        label={t('calendar.trackTime', 'Log the time')}
        help={t('calendar.trackTimeHelp', 'It counts as work on the project')}
        value={values.trackTime}
        onChange={(trackTime) => onChange({ trackTime, isBillable: trackTime && values.isBillable })}
      />
      <Checkbox
        label={t('calendar.billable', 'Billable')}
        value={values.isBillable}
        onChange={(isBillable) => onChange({ isBillable, trackTime: isBillable || values.trackTime })}
      />
    </>
  )
}
