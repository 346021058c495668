import { useState } from 'react'
import { ChannelSelect } from '~/modules/chat/services/ChannelSelect'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import type { StoredActionItem } from '~/packages/core/meetings/actionItem'
import { useRouteActionItem } from './useRouteActionItem'

type Props = { recordingId: string; item: StoredActionItem; onClose: () => void }

/** Tells a conversation of a promise, with the way to where it was given. */
export function SendToChannel({ recordingId, item, onClose }: Props) {
  const { t } = useTranslation('notes')
  const { route, isRouting } = useRouteActionItem()
  const [channelId, setChannelId] = useState<string | null>(null)
  const [problem, setProblem] = useState<string>()
  const send = async () => {
    if (!channelId) return setProblem(t('channelless', 'Choose a conversation'))
    if (await route(recordingId, item, { destination: 'chat', channelId })) onClose()
  }
  return (
    <Dialog
      size="sm"
      title={t('sendTitle', 'Send to a conversation')}
      text={item.text}
      onClose={onClose}
      action={{ label: t('send', 'Send'), onClick: () => void send(), loading: isRouting }}
    >
      <ChannelSelect
        label={t('conversation', 'Conversation')}
        value={channelId}
        onChange={setChannelId}
        problem={problem}
      />
    </Dialog>
  )
}
