import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { ReplyField } from '~/modules/support/services/talks/ReplyField'
import { ticketAddress } from '~/shared/tickets/ticket'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { QueryView } from '~/shared/ui/QueryView'
import { TextLink } from '~/shared/ui/TextLink'
import { Sheet } from '~/shared/ui/Sheet'
import { MessageLines } from './MessageLines'
import { socialMessagesQuery, useSocialReply, type SocialTalk } from './textsData'

type Props = { talk: SocialTalk; name: string; onClose: () => void }

/** What a customer wrote on such a service. The answer goes back the same way, and stands in the ticket, too. */
export function SocialTalkSheet({ talk, name, onClose }: Props) {
  const { t } = useTranslation('texts')
  const query = useQuery(socialMessagesQuery(useWorkspaceId(), talk))
  const mayAnswer = useModuleAccess().canAccess('support', 'contribute')
  const reply = useSocialReply(talk.id)
  const [tried, setTried] = useState<{ replyId: string; message: string }>()
  const send = (message: string) => {
    const next = tried?.message === message ? tried : { replyId: crypto.randomUUID(), message }
    setTried(next)
    return reply.mutateAsync(next).then(() => setTried(undefined))
  }
  return (
    <Sheet
      isModal={false}
      title={name}
      onClose={onClose}
      footer={
        mayAnswer && (
          <ReplyField talkId={talk.id} hint={t('answerHint', 'Write a reply')} maxLength={1000} onSend={send} />
        )
      }
    >
      <p className="border-b px-4 py-2 text-sm">
        <TextLink isWay to={ticketAddress(talk.id)}>
          {t('openTicket', 'Open ticket')}
        </TextLink>
      </p>
      <QueryView query={query} size="panel" errorTitle={t('messagesFailed', 'The messages could not be loaded')}>
        {(messages) => <MessageLines messages={messages} customer={name} />}
      </QueryView>
    </Sheet>
  )
}
