import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useMarketingRights } from '~/modules/marketing/services/useMarketingRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { requireChanged } from '~/shared/records/requireChanged'

const defaults = { is_enabled: true, may_draft: true, may_save_posts: true, may_add_contacts: false }
type Settings = typeof defaults

const settingsQuery = (workspaceId: string) =>
  backendQuery(['social-settings', workspaceId], () =>
    backendClient.from('social_extension_settings').select('*').eq('workspace_id', workspaceId),
  )

/** What the extension for browsers may do; a workspace that has set nothing has the usual settings. */
export function useSocialExtensionSettings() {
  const { t } = useTranslation('planner')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const query = useQuery({ ...settingsQuery(workspaceId), retry: false })
  const keep = useMutation({
    mutationFn: async (changes: Partial<Settings>) => {
      const row = { workspace_id: workspaceId, ...changes, updated_at: new Date().toISOString() }
      const kept = backendClient.from('social_extension_settings').upsert(row, { onConflict: 'workspace_id' })
      requireChanged((await kept.select('workspace_id').throwOnError()).data)
    },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['social-settings'] })
      showToast({ title: t('extension.saved', 'Social Extension settings saved') })
    },
    onError: (error) => console.error('Failed to save social extension settings:', error),
    meta: { failureTitle: t('extension.notSaved', 'Failed to save settings') },
  })
  const save = async (changes: Partial<Settings>): Promise<boolean> =>
    workspaceId !== '' &&
    keep.mutateAsync(changes).then(
      () => true,
      () => false,
    )
  const settings = { workspace_id: workspaceId, ...defaults, ...query.data?.[0] }
  return { query, settings, isLoading: query.isPending, isError: query.isError, save, workspaceId }
}

/** What the browser extension for social posts may do for the team. */
export function ExtensionScreen() {
  const { t } = useTranslation('planner')
  const { query, settings, save } = useSocialExtensionSettings()
  const { canSend } = useMarketingRights()
  const entry = (name: keyof Settings, label: string, help?: string) => (
    <Switch
      label={label}
      help={help}
      disabled={!canSend || (name !== 'is_enabled' && !settings.is_enabled)}
      value={settings[name]}
      onChange={(value) => void save({ [name]: value })}
    />
  )
  return (
    <Page width="form" title={t('nav:socialExtension', 'Social extension')}>
      <QueryView query={query} errorTitle={t('extension.failed', 'The settings could not be loaded')}>
        {() => (
          <FormSection
            columns={1}
            title={t('extension.title', 'What it may do')}
            text={t('extension.text', 'For everybody in this workspace who uses the browser extension')}
          >
            {entry('is_enabled', t('extension.enabled', 'Use the extension with this workspace'))}
            {entry('may_draft', t('extension.draft', 'Draft answers and posts with AI'))}
            {entry('may_save_posts', t('extension.savePosts', 'Save posts to the content planner'))}
            {entry(
              'may_add_contacts',
              t('extension.contacts', 'Add people to the contacts'),
              t('extension.contactsHelp', 'By their public profile, after somebody has pressed a button'),
            )}
          </FormSection>
        )}
      </QueryView>
    </Page>
  )
}
