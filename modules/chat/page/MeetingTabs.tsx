import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tabs } from '~/shared/ui/Tabs'
import { useViewNames } from '~/modules/chat/channels/useViewNames'
import { useChatHost } from '~/modules/chat/hosts/chatHost'

/** People talk in meetings that were planned, and in huddles. */
export function MeetingTabs({ view }: { view: 'meetings' | 'huddles' }) {
  const { t } = useTranslation('chat')
  const names = useViewNames()
  const { open } = useChatHost()
  return (
    <Tabs
      isPageWide
      label={t('meetingsAndHuddles', 'Meetings and huddles')}
      value={view}
      onChange={(next) => void open({ view: next })}
      tabs={[
        { value: 'meetings', label: names.meetings },
        { value: 'huddles', label: names.huddles },
      ]}
    />
  )
}
