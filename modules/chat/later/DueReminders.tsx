import { useQueryClient } from '@tanstack/react-query'
import { AlarmClock, Check, Clock } from 'lucide-react'
import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { showFailure } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { useNow } from '~/shared/ui/useNow'
import { refreshNews } from '~/modules/chat/catchUp/newsData'
import { isQuietHoursActive } from '~/modules/chat/preferences/chatPreferences'
import { playReminderChime } from '~/modules/chat/preferences/messageSound'
import { useChatPreferences } from '~/modules/chat/preferences/useChatPreferences'
import { remindOfMessage } from '~/modules/chat/saved/savedData'
import { type DueReminder, finishReminder } from './reminderData'

/** In milliseconds: what came earlier was heard then, or is found without a sound. */
const isNew = 60_000
const heard = new Set<string>()

/** Rows above the page, each until one opens the message, puts it off or is done with it. */
export function DueReminders({ reminders }: { reminders: DueReminder[] }) {
  const { t } = useTranslation('chat')
  const { isLoading, preferences } = useChatPreferences()
  const now = useNow()
  const isQuiet = isLoading || isQuietHoursActive(preferences.quietHours, now)
  const { isOn, volume } = preferences.sounds
  useEffect(() => {
    if (isQuiet) return
    const news = reminders.filter(({ id, created_at }) => !heard.has(id) && Date.parse(created_at) > Date.now() - isNew)
    for (const { id } of news) heard.add(id)
    if (isOn && news.length > 0) playReminderChime(volume)
  }, [reminders, isQuiet, isOn, volume])
  if (isQuiet) return null
  return (
    <ul
      aria-label={t('reminder.all', 'Reminders')}
      className="max-h-36 shrink-0 overflow-y-auto border-b bg-primary-soft"
    >
      {reminders.map((reminder) => (
        <Due key={reminder.id} reminder={reminder} />
      ))}
    </ul>
  )
}

function Due({ reminder }: { reminder: DueReminder }) {
  const { t } = useTranslation('chat')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const act = async (work: () => Promise<unknown>) => {
    try {
      await work()
    } catch (error) {
      showFailure(error, t('reminder.failed', 'The reminder could not be changed'))
    }
    void refreshNews(queryClient)
    await queryClient.invalidateQueries({ queryKey: ['omnar-notifications'] })
  }
  const finish = () => act(() => finishReminder(reminder.id))
  const open = () => {
    void navigate(reminder.link ?? '/chat')
    return finish()
  }
  const putOff = () =>
    act(async () => {
      const inAnHour = new Date(Date.now() + 3600_000)
      await remindOfMessage(workspaceId, jsonText(jsonObject(reminder.details).message_id), inAnHour)
      await queryClient.invalidateQueries({ queryKey: ['chat-reminders'] })
    })
  return (
    <li className="flex min-h-10 items-center gap-2 px-4 py-1 text-sm text-primary-text md:px-6">
      <AlarmClock size={16} className="shrink-0" aria-hidden />
      <span className="min-w-0 flex-1 truncate">
        {reminder.message?.slice(0, 100) || t('reminder.one', 'Reminder')}
      </span>
      <Button size="sm" onClick={open}>
        {t('open', 'Open')}
      </Button>
      <IconButton size="sm" icon={Clock} label={t('reminder.inAnHour', 'Remind me in an hour')} onClick={putOff} />
      <IconButton size="sm" icon={Check} label={t('reminder.done', 'Done')} onClick={finish} />
    </li>
  )
}
