import { useQuery } from '@tanstack/react-query'
import { sitesQuery } from '~/modules/people/safety/safetyData'
import { useSafetyRows } from '~/modules/people/safety/useSafetyRows'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  /** What it answers. */
  about?: { inspection_id?: string; incident_id?: string; site_id: string | null }
  onClose: () => void
}

/** Says who puts something right, and until when. */
export function ActionDialog({ about, onClose }: Props) {
  const { t } = useTranslation('safety')
  const people = useWorkspacePeople()
  const { data: sites = [] } = useQuery(sitesQuery(useWorkspaceId()))
  const { save } = useSafetyRows('plotvex_actions')
  const form = useForm(
    {
      title: '',
      site: about?.site_id ?? '',
      person: null as string | null,
      due_date: null as string | null,
    },
    ({ title }) => ({ title: !title.trim() && t('action.nameless', 'Say what is to be done') }),
  )
  const { values, field } = form
  return (
    <CreateDialog
      title={t('action.new', 'New Action')}
      action={t('action.create', 'Create action')}
      form={form}
      onCreate={(id) =>
        save.mutateAsync({
          row: {
            ...about,
            id,
            title: values.title.trim(),
            site_id: values.site || null,
            assigned_to: values.person,
            due_date: values.due_date,
          },
          done: t('action.created', 'Action created'),
        })
      }
      onClose={onClose}
    >
      <div className="sm:col-span-2">
        <TextField {...field('title')} required label={t('action.what', 'What is to be done')} />
      </div>
      <PersonPicker {...field('person')} label={t('action.who', 'By whom')} people={people} />
      <DatePicker {...field('due_date')} label={t('action.until', 'Until')} />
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
    </CreateDialog>
  )
}
