import { useLocation } from 'react-router'
import { useChatPreferences } from '~/modules/chat/preferences/useChatPreferences'
import { editorKindForPath } from '~/modules/chat/unread/shouldQuietTriageAlert'
import { DueReminders } from './DueReminders'
import type { DueReminder } from './reminderData'

/** Above the work, unless the person wants nothing there. */
export function FloatingReminders({ reminders }: { reminders: DueReminder[] }) {
  const { editors } = useChatPreferences().preferences
  const kind = editorKindForPath(useLocation().pathname)
  if (kind && editors[kind] === 'muted') return null
  return (
    <div className="on-ink dark fixed inset-x-4 bottom-[max(4rem,calc(.5rem+var(--shell-tabbar-h,0px)))] z-dock mx-auto max-w-lg overflow-hidden rounded-xl shadow-lg ring-1 ring-border empty:hidden">
      <DueReminders reminders={reminders} />
    </div>
  )
}
