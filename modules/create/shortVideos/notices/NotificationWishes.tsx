import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { useStoredForm } from '~/shared/records/useStoredForm'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { preferencesQuery, savePreferences, type Preferences } from './noticesData'

const kinds: { name: keyof Preferences; label: Text; help: Text }[] = [
  {
    name: 'record_reminder',
    label: text('glinto:wishes.record', 'When a post is to be recorded'),
    help: text('glinto:wishes.recordHelp', 'In the morning of the day'),
  },
  {
    name: 'post_reminder',
    label: text('glinto:wishes.post', 'When a post is to go out'),
    help: text('glinto:wishes.postHelp', 'At noon of the day'),
  },
  {
    name: 'short_post_sent',
    label: text('glinto:wishes.sent', 'Posts that you are asked to share'),
    help: text('glinto:wishes.sentHelp', 'From the administrators of your team'),
  },
  {
    name: 'growth_plan',
    label: text('glinto:wishes.plan', 'Your growth plan'),
    help: text('glinto:wishes.planHelp', 'Once a week, when it changes'),
  },
]

/** Of what the coach may tell its person. */
export function NotificationWishes() {
  const userId = useUserId()
  const query = useQuery(preferencesQuery(userId))
  return <QueryView query={query}>{(saved) => <Wishes saved={saved} userId={userId} />}</QueryView>
}

function Wishes({ saved, userId }: { saved: Preferences; userId: string }) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const { values: wishes, change, discard } = useStoredForm(saved)
  const save = useMutation({
    mutationFn: () => savePreferences(userId, wishes),
    meta: { tellsFailure: true },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['glinto-notification-preferences'] }),
    onError: (error) => {
      console.warn('Error saving preferences:', error)
      showToast({
        kind: 'error',
        title: t('notifications.settings.errorSaving', 'Error saving'),
        text: t('notifications.settings.failedToSavePreferences', 'Failed to save your preferences'),
      })
    },
  })
  return (
    <form action={() => save.mutate()} className="grid gap-4">
      {kinds.map(({ name, label, help }) => (
        <Switch
          key={name}
          label={t(label.key, label.english)}
          help={t(help.key, help.english)}
          value={wishes[name]}
          onChange={(isOn) => change({ [name]: isOn })}
        />
      ))}
      <SaveBar
        part="tab page"
        isChanged={kinds.some(({ name }) => wishes[name] !== saved[name])}
        loading={save.isPending}
        onDiscard={discard}
      />
    </form>
  )
}
