import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { callFunction } from '~/packages/db/callFunction'
import { FormSection } from '~/shared/ui/FormSection'
import { Switch } from '~/shared/ui/Switch'
import { useWorkNotificationSettings, type WorkNotificationSettings } from './useWorkNotificationSettings'

/** Of what the people around a request hear. */
export function RequestNotices() {
  const { t } = useTranslation('work')
  const { isAdmin } = useUserRole()
  const { settings, save } = useWorkNotificationSettings()
  const { data: texts } = useQuery({
    queryKey: ['text-connection'],
    queryFn: () => callFunction('text-connection', {}),
    staleTime: Infinity,
  })
  const choices: { name: keyof WorkNotificationSettings; label: string; help?: string; rests?: boolean }[] = [
    { name: 'notify_on_created', label: t('requests.onCreated', 'Tell whoever is asked about a new request') },
    {
      name: 'notify_on_review',
      label: t('requests.onReview', 'Tell people about approvals that are waiting or were given'),
    },
    {
      name: 'notify_on_accepted',
      label: t('requests.onAccepted', 'Tell whoever asked that somebody is working on it'),
    },
    { name: 'notify_on_completed', label: t('requests.onCompleted', 'Tell whoever asked that it is done') },
    { name: 'email_enabled', label: t('requests.byMail', 'Also by email') },
    {
      name: 'sms_enabled',
      label: t('requests.byText', 'Also by SMS'),
      help: texts?.isConnected
        ? t('requests.textsTo', 'To everybody whose profile has a phone number')
        : texts && t('requests.noTexts', 'SMS is not available here yet'),
      rests: !texts?.isConnected,
    },
  ]
  return (
    <FormSection columns={1} title={t('requests.notices', 'News about requests')}>
      {choices.map(({ name, label, help, rests }) => (
        <Switch
          key={name}
          label={label}
          help={help}
          // Without the stored values a switch would show, and save, something else.
          disabled={!isAdmin || !settings || rests}
          value={settings?.[name] ?? false}
          onChange={(isOn) => save.mutate({ [name]: isOn })}
        />
      ))}
    </FormSection>
  )
}
