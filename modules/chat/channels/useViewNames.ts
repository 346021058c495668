import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ChatView } from '~/modules/chat/hosts/chatPlace'

export function useViewNames(): Record<ChatView, string> {
  const { t } = useTranslation('chat')
  return {
    'catch-up': t('i18n.catchUp2', 'Catch up'),
    threads: t('threads.title', 'Threads'),
    activity: t('i18n.activity', 'Activity'),
    meetings: t('i18n.meetings', 'Meetings'),
    huddles: t('activity.huddles', 'Huddles'),
    saved: t('i18n.saved', 'Saved'),
  }
}
