import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { ConnectionStatusBadge } from '~/shared/connections/ConnectionStatusBadge'
import { ConnectionValueField } from '~/shared/connections/ConnectionValueField'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { PasswordField } from '~/shared/ui/PasswordField'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { ciraloCallAddress, ciraloSettingsQuery, saveCiraloSettings, type CiraloSettings } from './ciraloData'

/** Connects the service. What is stored is never shown again. */
export function CiraloSettingsCard() {
  const { t } = useTranslation('support')
  const settings = useQuery(ciraloSettingsQuery(useWorkspaceId()))
  return (
    <FormSection
      columns={1}
      title="Ciralo"
      text={t('autoFix.text', 'Takes the errors that tickets report, fixes them in your project and releases the fix.')}
    >
      <QueryView query={settings} size="panel">
        {(saved) => <SettingsForm saved={saved} />}
      </QueryView>
    </FormSection>
  )
}

const secrets = { ciralo_api_key: '', webhook_secret: '' }

function SettingsForm({ saved }: { saved: CiraloSettings }) {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [typed, setTyped] = useState({
    ...secrets,
    service_address: saved.service_address,
    ciralo_project_id: saved.ciralo_project_id,
    ciralo_project_tag: saved.ciralo_project_tag,
  })
  const [problem, setProblem] = useState<string>()
  const { enabled, hasKeys, isLost } = saved
  const isConnected = enabled && hasKeys
  const words = Object.fromEntries(Object.entries(typed).map(([name, value]) => [name, value.trim()])) as typeof typed
  const save = useMutation({
    mutationFn: (isOn: boolean) =>
      saveCiraloSettings(workspaceId, {
        enabled: isOn,
        service_address: words.service_address,
        ciralo_project_id: words.ciralo_project_id || null,
        ciralo_project_tag: words.ciralo_project_tag || null,
        ...(words.ciralo_api_key && { ciralo_api_key: words.ciralo_api_key }),
        ...(words.webhook_secret && { webhook_secret: words.webhook_secret }),
      }),
    meta: { tellsFailure: true },
    onError: (error) => setProblem(reasonOf(error)),
    onSuccess: async (_, isOn) => {
      await queryClient.invalidateQueries({ queryKey: ['ciralo-settings'] })
      setTyped((now) => ({ ...now, ...secrets }))
      showToast({ title: isOn ? t('autoFix.connected', 'Ciralo connected') : t('autoFix.off', 'Ciralo switched off') })
    },
  })
  const check = () => {
    if (!words.ciralo_api_key && !hasKeys) {
      return t('i18n.pleaseEnterYourCiraloApiKey', 'Please enter your Ciralo API key')
    }
    if (!words.webhook_secret && !hasKeys) {
      return t(
        'i18n.pleasePasteCiraloWebhookSecret',
        'Please paste the webhook signing secret from your Ciralo Connection',
      )
    }
    if (!words.ciralo_project_id && !words.ciralo_project_tag) {
      return t('i18n.pleaseEnterAProjectIdOr', 'Please enter a Project ID or Project Tag')
    }
    return words.service_address.startsWith('https://')
      ? undefined
      : t('autoFix.noAddress', 'Enter the address of the service, which begins with https://')
  }
  const submit = () => {
    const found = check()
    setProblem(found)
    if (!found) save.mutate(true)
  }
  const field = (name: keyof typeof typed) => ({
    value: typed[name],
    autoComplete: 'off',
    onChange: (value: string) => {
      setProblem(undefined)
      setTyped((now) => ({ ...now, [name]: value }))
    },
  })
  const kept = hasKeys ? t('autoFix.kept', 'Stored. Type a new one to replace it.') : undefined
  return (
    <form action={submit} className="grid grid-cols-1 gap-4 sm:grid-cols-2">
      <span className="col-span-full">
        <ConnectionStatusBadge status={isConnected ? 'connected' : isLost ? 'failed' : ''} />
        {isLost && (
          <span className="ms-2 text-xs text-red-text">
            {t('autoFix.lost', 'The stored keys can no longer be read. Enter them again.')}
          </span>
        )}
      </span>
      <div className="col-span-full">
        <TextField
          label={t('autoFix.address', 'Address of the service')}
          placeholder="https://"
          inputMode="url"
          {...field('service_address')}
        />
      </div>
      <TextField label={t('autoFix.projectId', 'Project ID')} {...field('ciralo_project_id')} />
      <TextField label={t('autoFix.projectTag', 'Project Tag')} {...field('ciralo_project_tag')} />
      <PasswordField label={t('autoFix.key', 'API key')} help={kept} {...field('ciralo_api_key')} />
      <PasswordField label={t('autoFix.secret', 'Webhook signing secret')} help={kept} {...field('webhook_secret')} />
      <div className="col-span-full">
        <ConnectionValueField label={t('autoFix.webhook', 'Webhook address')} value={ciraloCallAddress(workspaceId)} />
      </div>
      {problem && (
        <p role="alert" className="col-span-full text-sm text-red-text">
          {problem}
        </p>
      )}
      <div className="col-span-full flex gap-2">
        <Button type="submit" variant="primary" loading={save.isPending && save.variables}>
          {isConnected ? t('common:saveChanges', 'Save changes') : t('autoFix.connect', 'Connect')}
        </Button>
        {isConnected && (
          <Button loading={save.isPending && !save.variables} onClick={() => save.mutate(false)}>
            {t('rule.turnOff', 'Switch off')}
          </Button>
        )}
      </div>
    </form>
  )
}
