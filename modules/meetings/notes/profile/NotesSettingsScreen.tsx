/*
 * Gathers the settings for recordings on one page: the kind of notes, the rules, the oversight of
 * administrators and the consents. They are saved in different ways. The template and the
 * oversight switch are stored as soon as they are changed, while the profile form has a button of
 * its own. The template belongs to the person and is written here; oversight belongs to the
 * workspace and goes through its settings hook.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { backendClient } from '~/packages/db/backendClient'
import { BackToList } from '~/shared/ui/BackToList'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { Switch } from '~/shared/ui/Switch'
import { showToast } from '~/shared/ui/showToast'
import { ConsentList } from '~/modules/meetings/notes/consent/ConsentList'
import { notesAddress } from '~/modules/meetings/services/recordingAddress'
import { RecordButton } from '~/modules/meetings/notes/recording/RecordButton'
import { TemplatePicker } from '~/modules/meetings/notes/TemplatePicker'
import { ProfileForm } from './ProfileForm'
import { notesProfileQuery } from './profileData'

/** The rules for one's recordings, the usual kind of notes, and who has agreed to be recorded. */
export function NotesSettingsScreen() {
  const { t } = useTranslation('notes')
  const userId = useUserId()
  // Carries the value, the loading state and the save of the workspace settings. The switch
  // compares with true, so a setting that was never made reads as off. The same setting decides in
  // useMeetingStatsScope whether an administrator can choose the team's figures.
  const oversight = useWorkspaceSettings()
  // Governs whether the switch can be used, not whether it is seen: other members can read the
  // setting but not change it. It is also locked while the settings load or a change is being
  // saved, so that no second change starts meanwhile.
  const { isAdmin } = useCurrentWorkspace()
  const queryClient = useQueryClient()
  // The key is taken out because it is needed twice, for reading the profile and for marking it
  // stale after a save. Taking both from one place keeps them from drifting apart.
  const { queryKey, ...query } = notesProfileQuery(userId)
  const { data } = useQuery({ queryKey, ...query })
  // Creates the person's settings row if there is none and otherwise updates it, as user_id
  // decides the conflict. Just the template column is sent, so the choice of what to record
  // automatically stays as it was.
  const choose = useMutation({
    mutationFn: async (default_template_id: string) => {
      await backendClient
        .from('notetaker_user_settings')
        .upsert({ user_id: userId, default_template_id }, { onConflict: 'user_id' })
        .throwOnError()
    },
    // Returning the promise keeps the mutation pending until the profile has been read again.
    // Meanwhile the picker shows the value just chosen; without this it could jump back to the old
    // template for a moment. After a failure it falls back to the stored one.
    onSettled: () => queryClient.invalidateQueries({ queryKey }),
    meta: { failureTitle: t('settingsFailed', 'The settings could not be saved') },
  })
  return (
    <Page
      title={t('settings', 'Settings of meeting notes')}
      width="form"
      path={<BackToList href={notesAddress} />}
      actions={<RecordButton />}
    >
      <FormSection
        columns={1}
        title={t('settings.template', 'Notes')}
        text={t('settings.templateText', 'New recordings are summed up like this, unless you choose otherwise.')}
      >
        <TemplatePicker
          label={t('template.label', 'Kind of notes')}
          value={choose.isPending ? choose.variables : (data?.settings?.default_template_id ?? null)}
          recommendedVertical={data?.config?.industry_vertical}
          onChange={choose.mutate}
        />
      </FormSection>
      <FormSection
        columns={1}
        title={t('settings.rules', 'Rules')}
        text={t(
          'settings.rulesText',
          'Where the rules ask for it, you are reminded to get everybody’s consent before you record.',
        )}
      >
        <ProfileForm
          action={t('settings.save', 'Save changes')}
          onSaved={() => showToast({ title: t('settings.saved', 'Settings saved') })}
        />
      </FormSection>
      <FormSection
        columns={1}
        title={t('settings.oversight', 'Oversight')}
        text={t('settings.oversightText', 'Everybody reads here whether administrators may look into recordings.')}
      >
        <Switch
          label={t('settings.oversightSwitch', 'Administrators may open all recordings')}
          help={t('settings.oversightHelp', 'They also see the figures of the whole team. They change nothing.')}
          value={oversight.settings.meetings_admin_oversight === true}
          disabled={!isAdmin || oversight.loading || oversight.save.isPending}
          onChange={(isOn) => oversight.save.mutate({ meetings_admin_oversight: isOn })}
        />
      </FormSection>
      <FormSection
        columns={1}
        title={t('settings.consent', 'Consent of clients')}
        text={t('settings.consentText', 'Clients you have asked by SMS whether you may record them.')}
      >
        <ConsentList />
      </FormSection>
    </Page>
  )
}
