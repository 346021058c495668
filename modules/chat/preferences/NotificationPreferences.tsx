import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { notificationPreferencesQuery, saveNotificationPreferences } from '~/packages/core/push/newsWishes'
import { showFailure } from '~/shared/notices/showFailure'
import { Switch } from '~/shared/ui/Switch'
import { TimeField } from '~/shared/ui/TimeField'
import { browserZone } from '~/packages/core/calendar/zonedTime'
import { endOfQuiet } from './chatPreferences'
import { SavedIndicator, useSaved } from './SavedIndicator'
import { useChatPreferences } from './useChatPreferences'

/** When to be left alone, and what also comes by mail. */
export function NotificationPreferences() {
  const { t, i18n } = useTranslation('chat')
  const queryClient = useQueryClient()
  const { preferences, updatePreferences } = useChatPreferences()
  const wishesQuery = notificationPreferencesQuery(useUserId())
  const { data: wishes } = useQuery(wishesQuery)
  const saved = useSaved()
  const { quietHours } = preferences
  const change = (part: Partial<typeof quietHours>) => {
    const endTime = endOfQuiet({ ...quietHours, ...part })
    void updatePreferences({ quietHours: { ...part, endTime, zone: browserZone() } }).then(saved.tell)
  }
  const mail = async (category: string, email: boolean) => {
    if (!wishes) return
    const next = wishes.map((wish) => (wish.category === category ? { ...wish, email } : wish))
    queryClient.setQueryData(wishesQuery.queryKey, next)
    try {
      await saveNotificationPreferences(next)
      saved.tell(true)
    } catch (error) {
      queryClient.setQueryData(wishesQuery.queryKey, wishes)
      showFailure(error)
    }
  }
  const byMail = (category: string) => wishes?.find((wish) => wish.category === category)?.email ?? false
  // A week that begins on Monday; Sunday is day 0.
  const days = [1, 2, 3, 4, 5, 6, 0].map((day) => ({
    day,
    label: new Date(2026, 0, 4 + day).toLocaleDateString(i18n.language, { weekday: 'short' }),
  }))
  return (
    <>
      <Switch
        label={t('preferences.quietHours', 'Leave me alone at certain times')}
        help={t('preferences.quietHoursHelp', 'No sounds, no notices of the browser and no emails about messages')}
        value={quietHours.enabled}
        onChange={(enabled) => change({ enabled })}
      />
      {quietHours.enabled && (
        <>
          <div className="grid grid-cols-2 gap-4">
            <TimeField
              label={t('preferences.quietFrom', 'From')}
              value={quietHours.startTime}
              onChange={(startTime) => startTime && change({ startTime })}
            />
            <TimeField
              label={t('preferences.quietUntil', 'Until')}
              help={quietHours.startTime > quietHours.endTime ? t('preferences.nextDay', 'The next day') : undefined}
              value={quietHours.endTime}
              onChange={(endTime) => endTime && change({ endTime })}
            />
          </div>
          <fieldset>
            <legend className="mb-1.5 text-sm font-medium">{t('preferences.quietDays', 'Starting on')}</legend>
            <div className="flex gap-1">
              {days.map(({ day, label }) => {
                const isChosen = quietHours.days.includes(day)
                return (
                  <button
                    key={day}
                    type="button"
                    aria-pressed={isChosen}
                    onClick={() =>
                      change({
                        days: isChosen ? quietHours.days.filter((one) => one !== day) : [...quietHours.days, day],
                      })
                    }
                    className="h-8 flex-1 rounded-md border text-xs font-medium text-muted-foreground hover:bg-hover aria-pressed:border-primary/50 aria-pressed:bg-primary-soft aria-pressed:text-primary-text"
                  >
                    {label}
                  </button>
                )
              })}
            </div>
          </fieldset>
        </>
      )}
      <fieldset disabled={!wishes} className="grid gap-4 border-t pt-5">
        <legend className="sr-only">{t('preferences.byMail', 'By email')}</legend>
        <Switch
          label={t('preferences.mailMessages', 'Email me direct messages')}
          help={t('preferences.mailHelp', 'Those that I have left unread for an hour')}
          value={byMail('message')}
          onChange={(isOn) => void mail('message', isOn)}
        />
        <Switch
          label={t('preferences.mailMentions', 'Email me mentions')}
          value={byMail('mention')}
          onChange={(isOn) => void mail('mention', isOn)}
        />
      </fieldset>
      <SavedIndicator show={saved.isShown} />
    </>
  )
}
