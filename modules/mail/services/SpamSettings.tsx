import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import {
  spamRequestOf,
  spamSettingsQuery,
  updateSpamSettings,
  type SpamForm,
  type SpamPolicy,
} from '~/modules/mail/services/spamSettings'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FormSection } from '~/shared/ui/FormSection'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { SaveBar } from '~/shared/ui/SaveBar'
import { showToast } from '~/shared/ui/showToast'
import { Slider } from '~/shared/ui/Slider'
import { Checkbox } from '~/shared/ui/Checkbox'

/** How the workspace treats mail that nobody wants. */
export function SpamSettings() {
  const { t } = useTranslation('ui-settings')
  const settings = useQuery(spamSettingsQuery(useWorkspaceId()))
  return (
    <QueryView query={settings} errorTitle={t('spam.unread', 'The spam settings could not be loaded')}>
      {(saved) => <SpamSettingsForm saved={saved} />}
    </QueryView>
  )
}

function SpamSettingsForm({ saved }: { saved: SpamForm }) {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [typed, setTyped] = useState<Partial<SpamForm>>({})
  const form = { ...saved, ...typed }
  const change = (changes: Partial<SpamForm>) => setTyped((before) => ({ ...before, ...changes }))
  const isChanged = JSON.stringify(form) !== JSON.stringify(saved)
  const saveSpamSettings = useMutation({
    mutationFn: () => updateSpamSettings(workspaceId, spamRequestOf(form)),
    meta: { failureTitle: t('mail.spam.failedToUpdate', 'Failed to update spam settings') },
    onSuccess: async () => {
      await queryClient.invalidateQueries(spamSettingsQuery(workspaceId))
      setTyped({})
      showToast({ title: t('mail.spam.saved', 'Spam settings saved') })
    },
    onError: (error) => console.error('Failed to update spam settings:', error),
  })
  const policies: { value: SpamPolicy; label: string; note: string }[] = [
    {
      value: 'quarantine',
      label: t('spam.quarantine', 'Move to Spam'),
      note: t('spam.quarantineText', 'People can look through it and rescue real email'),
    },
    {
      value: 'reject',
      label: t('spam.reject', 'Refuse'),
      note: t('spam.rejectText', 'The sender is told that it did not arrive'),
    },
    {
      value: 'deliver',
      label: t('spam.deliver', 'Deliver with a mark'),
      note: t('spam.deliverText', 'Everything reaches the inbox, marked as suspicious'),
    },
  ]
  return (
    <form action={() => saveSpamSettings.mutate()}>
      <FormSection
        title={t('spam.recognize', 'What counts as spam')}
        text={t('spam.recognizeText', 'A lower number catches more spam, and sometimes real email too')}
      >
        <Slider
          label={t('spam.threshold', 'Spam threshold')}
          min={1}
          max={10}
          step={0.5}
          value={form.spam_threshold}
          onChange={(spam_threshold) => change({ spam_threshold })}
        />
        <Slider
          label={t('spam.phishing', 'Phishing threshold')}
          min={1}
          max={10}
          step={0.5}
          value={form.phishing_threshold}
          onChange={(phishing_threshold) => change({ phishing_threshold })}
        />
      </FormSection>
      <FormSection title={t('spam.handling', 'What happens to it')} columns={1}>
        <RadioGroup
          label={t('spam.policy', 'Spam')}
          options={policies}
          value={form.policy}
          onChange={(policy) => change({ policy })}
        />
        <div className="max-w-64">
          <NumberField
            label={t('spam.days', 'Delete spam after')}
            help={t('spam.daysHelp', '0 keeps it for good')}
            unit={t('spam.daysUnit', 'days')}
            min={0}
            max={365}
            decimals={0}
            value={form.auto_delete_spam_days}
            onChange={(days) => change({ auto_delete_spam_days: days ?? 0 })}
          />
        </div>
      </FormSection>
      <FormSection title={t('spam.protection', 'Protection')} columns={1}>
        <Checkbox
          label={t('spam.executables', 'Block attachments that can run programs')}
          value={form.block_executable_attachments}
          onChange={(block_executable_attachments) => change({ block_executable_attachments })}
        />
        <Checkbox
          label={t('spam.links', 'Check links in email')}
          value={form.scan_urls}
          onChange={(scan_urls) => change({ scan_urls })}
        />
      </FormSection>
      <SaveBar isChanged={isChanged} loading={saveSpamSettings.isPending} onDiscard={() => setTyped({})} />
    </form>
  )
}
