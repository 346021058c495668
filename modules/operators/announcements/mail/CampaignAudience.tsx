import { useQuery } from '@tanstack/react-query'
import { findWorkspaces, workspaceNamesQuery } from '~/modules/operators/services/findWorkspaces'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useForm } from '~/shared/records/useForm'
import { FormSection } from '~/shared/ui/FormSection'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { Select } from '~/shared/ui/Select'
import { TagInput } from '~/shared/ui/TagInput'
import type { PlatformCampaign } from './platformCampaigns'

type Written = Pick<
  PlatformCampaign,
  | 'name'
  | 'subject'
  | 'html_content'
  | 'from_name'
  | 'reply_to'
  | 'audience'
  | 'target_workspace_ids'
  | 'target_locales'
>

/** Who gets it. Nobody who left the mail of the platform is among them. */
export function CampaignAudience({ form }: { form: ReturnType<typeof useForm<Written>> }) {
  const { t } = useTranslation('admin')
  const { target_workspace_ids: ids } = form.values
  const { data: names = [] } = useQuery(workspaceNamesQuery(ids))
  return (
    <FormSection title={t('campaigns.recipients', 'Recipients')}>
      <Select
        label={t('announcements.people', 'People')}
        options={[
          { value: 'everyone', label: t('campaigns.everyone', 'Everybody with an account') },
          { value: 'admins', label: t('campaigns.admins', 'Owners and administrators') },
        ]}
        {...form.field('audience')}
      />
      <TagInput
        label={t('announcements.languages', 'Languages')}
        placeholder="en, no"
        value={form.values.target_locales}
        onChange={(locales) => form.change({ target_locales: locales.map((locale) => locale.toLowerCase()) })}
      />
      <RecordPicker
        multiple
        label={t('campaigns.onlyIn', 'Only in these workspaces')}
        find={findWorkspaces}
        value={ids.map((value) => ({ value, label: names.find(({ id }) => id === value)?.name ?? '…' }))}
        onChange={(chosen) => form.change({ target_workspace_ids: chosen.map(({ value }) => value) })}
      />
    </FormSection>
  )
}
