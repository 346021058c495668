import { useMutation, useQuery } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'
import { useState } from 'react'
import { PhotosField, useIsStoringPhotos } from '~/modules/people/safety/PhotosField'
import { incidentTypes, severities } from '~/modules/people/safety/safety'
import { sitesQuery } from '~/modules/people/safety/safetyData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useCaller } from '~/shared/records/useCaller'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { DatePicker } from '~/shared/ui/DatePicker'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useToday } from '~/shared/ui/useToday'

/** Reports what has happened, and names its number. All that was typed stays until it has arrived. */
export function IncidentDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('safety')
  const caller = useCaller()
  const refresh = useTableRefresh()
  const { data: sites = [] } = useQuery(sitesQuery(useWorkspaceId()))
  const [id] = useState(() => crypto.randomUUID())
  const today = useToday()
  const isStoring = useIsStoringPhotos(id)
  const form = useForm(
    {
      title: '',
      occurred_on: today as string | null,
      description: '',
      incident_type: 'incident',
      severity: 'medium',
      site: '',
      location_description: '',
      immediate_action: '',
      injuries_count: 0 as number | null,
      photos: [] as string[],
    },
    ({ title }) => ({ title: !title.trim() && t('incident.nameless', 'Say in a few words what happened') }),
  )
  const { values, field, change } = form
  const report = useMutation({
    mutationFn: async () => {
      const { workspaceId: workspace_id, userId: reported_by } = caller()
      const { data: known } = await backendClient
        .from('plotvex_incidents')
        .select('incident_number')
        .eq('id', id)
        .throwOnError()
      // Whoever tries again after a lost answer reports it once.
      if (known[0]) return known[0].incident_number
      const row = {
        id,
        workspace_id,
        reported_by,
        title: values.title.trim(),
        occurred_on: values.occurred_on,
        description: values.description.trim() || null,
        incident_type: values.incident_type,
        severity: values.severity,
        site_id: values.site || null,
        location_description: values.location_description.trim() || null,
        immediate_action: values.immediate_action.trim() || null,
        injuries_count: values.injuries_count ?? 0,
        photos: values.photos,
      }
      const { data } = await backendClient
        .from('plotvex_incidents')
        .insert(row)
        .select('incident_number')
        .single()
        .throwOnError()
      return data.incident_number
    },
    onSuccess: () => refresh('plotvex_incidents'),
    meta: { failureTitle: t('incident.failed', 'The report could not be sent. Nothing is lost: try again') },
  })
  const types = useTextOptions(incidentTypes)
  const grades = useTextOptions(severities)
  if (report.isSuccess) {
    return (
      <Dialog size="sm" title={t('incident.thanks', 'Reported')} onClose={onClose}>
        <div className="grid justify-items-center gap-3 py-4 text-center">
          <CircleCheck size={32} aria-hidden className="text-green-text" />
          <output className="heading tnum text-2xl">{report.data ?? 'INC-???'}</output>
          <p className="text-sm text-muted-foreground">
            {t('incident.number', 'This is its number. The people responsible for safety have it now.')}
          </p>
        </div>
      </Dialog>
    )
  }
  return (
    <Dialog
      title={t('incident.report', 'Report an incident')}
      onClose={onClose}
      action={{
        label: t('incident.send', 'Send report'),
        loading: report.isPending || isStoring,
        onClick: () => form.check() && report.mutate(),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2 sm:*:has-[textarea]:col-span-2">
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
        <div className="sm:col-span-2">
          <PhotosField
            place={{ table: 'plotvex_incidents', id }}
            photos={values.photos}
            onChange={(photos) => change({ photos })}
          />
        </div>
      </div>
    </Dialog>
  )
}
