import { useQuery } from '@tanstack/react-query'
import { incidentTypes, severities } from '~/modules/people/safety/safety'
import { sitesQuery, type Incident } from '~/modules/people/safety/safetyData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { DatePicker } from '~/shared/ui/DatePicker'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'

/** What has happened, as somebody types it, or corrects it later. */
export function useIncidentForm(incident?: Incident) {
  const { t } = useTranslation('safety')
  const today = useToday()
  return useForm(
    {
      title: incident?.title ?? '',
      occurred_on: incident ? incident.occurred_on : (today as string | null),
      description: incident?.description ?? '',
      incident_type: incident?.incident_type ?? 'incident',
      severity: incident?.severity ?? 'medium',
      site: incident?.site_id ?? '',
      location_description: incident?.location_description ?? '',
      immediate_action: incident?.immediate_action ?? '',
      injuries_count: (incident?.injuries_count ?? 0) as number | null,
    },
    ({ title }) => ({ title: !title.trim() && t('incident.nameless', 'Say in a few words what happened') }),
  )
}
type IncidentForm = ReturnType<typeof useIncidentForm>

/** The columns of what was typed. */
export const writtenIncident = ({ site, ...typed }: IncidentForm['values']) => ({
  ...typed,
  title: typed.title.trim(),
  description: typed.description.trim() || null,
  site_id: site || null,
  location_description: typed.location_description.trim() || null,
  immediate_action: typed.immediate_action.trim() || null,
  injuries_count: typed.injuries_count ?? 0,
})

export function IncidentFields({ form: { field } }: { form: IncidentForm }) {
  const { t } = useTranslation('safety')
  const today = useToday()
  const { data: sites = [] } = useQuery(sitesQuery(useWorkspaceId()))
  const types = useTextOptions(incidentTypes)
  const grades = useTextOptions(severities)
  return (
    <>
      <div className="sm:col-span-2">
        <TextField {...field('title')} required label={t('incident.what', 'What happened?')} />
      </div>
      <DatePicker {...field('occurred_on')} max={today} label={t('incident.day', 'On which day?')} />
      <Select {...field('incident_type')} label={t('site.kind', 'Kind')} options={types} />
      <Select {...field('severity')} label={t('incident.severity', 'How bad is it?')} options={grades} />
      <Select
        {...field('site')}
        label={t('site.one', 'Site')}
        options={[
          { value: '', label: t('site.none', 'No site') },
          ...sites.map((one) => ({ value: one.id, label: one.name })),
        ]}
      />
      <TextField {...field('location_description')} label={t('incident.where', 'Where exactly?')} />
      <Textarea {...field('description')} rows={3} label={t('incident.description', 'What else should we know?')} />
      <Textarea {...field('immediate_action')} rows={2} label={t('incident.done', 'What was done right away?')} />
      <NumberField {...field('injuries_count')} min={0} decimals={0} label={t('incident.injured', 'People hurt')} />
    </>
  )
}
