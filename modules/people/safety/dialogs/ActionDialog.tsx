import { useQuery } from '@tanstack/react-query'
import { SafetyPhoto } from '~/modules/people/safety/SafetyPhoto'
import { readPhotos, severities } from '~/modules/people/safety/safety'
import { sitesQuery, type SafetyAction } from '~/modules/people/safety/safetyData'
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
import { TextField } from '~/shared/ui/TextField'

type Props = {
  edited?: SafetyAction
  /** What it answers. */
  about?: { inspection_id?: string; incident_id?: string; site_id: string | null }
  onClose: () => void
}

/** Says who puts something right, and until when. */
export function ActionDialog({ edited, about, onClose }: Props) {
  const { t } = useTranslation('safety')
  const people = useWorkspacePeople()
  const { data: sites = [] } = useQuery(sitesQuery(useWorkspaceId()))
  const { save } = useRows('plotvex_actions')
  const form = useForm(
    {
      title: edited?.title ?? '',
      site: edited?.site_id ?? about?.site_id ?? '',
      person: edited?.assigned_to ?? null,
      priority: edited?.priority ?? 'medium',
      due_date: edited?.due_date ?? null,
    },
    ({ title }) => ({ title: !title.trim() && t('action.nameless', 'Say what needs to be done') }),
  )
  const { values, field } = form
  const photos = readPhotos(edited?.completion_photos)
  return (
    <RecordForm
      edited={edited && { id: edited.id, name: edited.title }}
      title={t('action.new', 'New Action')}
      action={t('action.create', 'Create action')}
      form={form}
      onSave={(id) =>
        save.mutateAsync({
          row: {
            ...about,
            id,
            title: values.title.trim(),
            site_id: values.site || null,
            assigned_to: values.person,
            priority: values.priority,
            due_date: values.due_date,
          },
          done: edited ? undefined : t('action.created', 'Action created'),
        })
      }
      onClose={onClose}
    >
      <div className="sm:col-span-2">
        <TextField {...field('title')} required label={t('action.what', 'What needs to be done')} />
      </div>
      <PersonPicker {...field('person')} label={t('action.who', 'Assigned to')} people={people} />
      <DatePicker {...field('due_date')} label={t('action.until', 'Due date')} />
      <Select {...field('priority')} label={t('action.priority', 'Priority')} options={useTextOptions(severities)} />
      {!about && (
        <Select
          {...field('site')}
          label={t('site.one', 'Site')}
          options={[
            { value: '', label: t('site.none', 'No site') },
            ...sites.map((one) => ({ value: one.id, label: one.name })),
          ]}
        />
      )}
      {photos.length > 0 && (
        <div className="flex flex-wrap gap-3 sm:col-span-2">
          {photos.map((path) => (
            <SafetyPhoto key={path} path={path} className="h-32" />
          ))}
        </div>
      )}
    </RecordForm>
  )
}
