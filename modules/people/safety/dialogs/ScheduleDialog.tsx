import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { frequencies } from '~/modules/people/safety/safety'
import { sitesQuery, templatesQuery, type Schedule } from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { RecordForm } from '~/modules/people/services/RecordForm'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { DatePicker } from '~/shared/ui/DatePicker'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { useToday } from '~/shared/ui/useToday'

/** An inspection that comes back. */
export function ScheduleDialog({ schedule, onClose }: { schedule?: Schedule; onClose: () => void }) {
  const { t } = useTranslation('safety')
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const people = useWorkspacePeople()
  const { data: sites = [] } = useQuery(sitesQuery(workspaceId))
  const { data: templates = [] } = useQuery(templatesQuery(workspaceId))
  const { save } = useRows('plotvex_schedules')
  const form = useForm(
    {
      site: schedule?.site_id ?? '',
      template: schedule?.template_id ?? '',
      frequency: schedule?.frequency ?? 'monthly',
      next_due: (schedule?.next_due ?? today) as string | null,
      person: schedule?.assigned_to ?? null,
    },
    ({ site, template, next_due }) => ({
      site: !site && t('inspection.noSite', 'Choose a site'),
      template: !template && t('inspection.noChecklist', 'Choose a checklist'),
      next_due: !next_due && t('schedule.noDay', 'Choose a day'),
    }),
  )
  const { values, field } = form
  const nameOf = (all: { id: string; name: string }[], id: string) => all.find((one) => one.id === id)?.name
  return (
    <RecordForm
      edited={schedule}
      title={t('schedule.new', 'New Schedule')}
      action={t('schedule.create', 'Create schedule')}
      form={form}
      onSave={(id) =>
        save.mutateAsync({
          row: {
            id,
            name: [nameOf(sites, values.site), nameOf(templates, values.template)].filter(Boolean).join(comma()),
            site_id: values.site,
            template_id: values.template,
            frequency: values.frequency,
            next_due: values.next_due ?? today,
            assigned_to: values.person,
          },
          done: schedule ? undefined : t('schedule.created', 'Schedule created'),
        })
      }
      onClose={onClose}
    >
      <Select
        {...field('site')}
        label={t('site.one', 'Site')}
        placeholder={t('inspection.noSite', 'Choose a site')}
        options={sites.map((one) => ({ value: one.id, label: one.name }))}
      />
      <Select
        {...field('template')}
        label={t('checklist.one', 'Checklist')}
        placeholder={t('inspection.noChecklist', 'Choose a checklist')}
        options={templates.map((one) => ({ value: one.id, label: one.name }))}
      />
      <Select {...field('frequency')} label={t('schedule.often', 'How often')} options={useTextOptions(frequencies)} />
      <DatePicker
        {...field('next_due')}
        min={today}
        label={schedule ? t('schedule.next', 'Next time') : t('schedule.first', 'For the first time')}
      />
      <PersonPicker {...field('person')} label={t('inspection.by', 'Carried out by')} people={people} />
    </RecordForm>
  )
}
