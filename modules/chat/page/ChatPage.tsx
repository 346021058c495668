import { useQuery } from '@tanstack/react-query'
import { MessageCircle } from 'lucide-react'
import { useContext } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate, useSearchParams } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { localText } from '~/packages/db/textStore'
import { EmptyState } from '~/shared/ui/EmptyState'
import { PageStart } from '~/shared/ui/pageStart'
import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { ChannelList } from '~/modules/chat/channels/ChannelList'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { NewMessageDialog } from '~/modules/chat/channels/NewMessageDialog'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { inChatWorkspace } from '~/modules/chat/hosts/chatWorkspace'
import { addressOf } from '~/modules/chat/hosts/chatPlace'
import { useBrandLook } from '~/modules/chat/preferences/brandLook'
import { ChannelPage } from './ChannelPage'
import { ConnectionStatusLine } from './ConnectionStatusLine'
import { showChatDialog, useChatDialog } from './chatDialog'
import { useExperience } from './experience'
import { ExperienceChooser } from './ExperienceChooser'
import { lastChannelKey } from './lastChannel'
import { useAddressWishes } from './useAddressWishes'
import { ViewPage } from './ViewPage'

/** The chat: the full one, or the simple one that people choose and keep. */
export const ChatPage = inChatWorkspace(function ChatPage() {
  const { t } = useTranslation('chat')
  const [address] = useSearchParams()
  const arrival = useFocusOnArrival()
  const isAsked = useAddressWishes()
  const isSimple = useExperience() === 'micro'
  const { place, isNarrow } = useChatHost()
  const { channelId } = place
  const look = useBrandLook<HTMLDivElement>('page')
  // A huddle begins in a conversation, which then starts it.
  const isStarting = useChatDialog() === 'huddle'
  usePageTitle(channelId || place.view ? undefined : t('chat', 'Chat'))
  const linked = address.get('channel')
  if (linked) return <Navigate to={addressOf({ channelId: linked })} replace />
  return (
    <main
      {...arrival}
      className="flex min-h-0 min-w-0 flex-1 flex-col bg-card outline-none [--ground:hsl(var(--card))]"
    >
      <div
        ref={look}
        className={
          isSimple
            ? 'mx-auto flex min-h-0 w-full max-w-140 flex-1 flex-col bg-card md:border-x'
            : 'flex min-h-0 flex-1 flex-col bg-card'
        }
      >
        {channelId ? (
          <ChannelPage channelId={channelId} />
        ) : place.view ? (
          <ViewPage view={place.view} />
        ) : isNarrow && !isStarting ? (
          <ListPage />
        ) : (
          !isAsked && <FirstChannel />
        )}
        <ConnectionStatusLine />
      </div>
      <OpenDialog />
    </main>
  )
})

function OpenDialog() {
  const dialog = useChatDialog()
  const close = () => showChatDialog(undefined)
  if (dialog === 'new message') return <NewMessageDialog onClose={close} />
  return dialog === 'experience' && <ExperienceChooser onClose={close} />
}

function ListPage() {
  const { t } = useTranslation('chat')
  return (
    <>
      <header className="flex h-14 shrink-0 items-center gap-2 px-4">
        {useContext(PageStart)}
        <h1 className="heading text-xl">{t('chat', 'Chat')}</h1>
      </header>
      <div className="flex min-h-0 flex-1 flex-col px-2">
        <ChannelList />
      </div>
    </>
  )
}

/** Where the list stands beside, the page opens what was open last. */
function FirstChannel() {
  const { t } = useTranslation('chat')
  const { data: channels } = useQuery(channelsQuery(useWorkspaceId()))
  const last = localText.get(lastChannelKey)
  const first =
    channels?.find(({ id }) => id === last) ?? channels?.find(({ is_default }) => is_default) ?? channels?.[0]
  if (first) return <Navigate to={addressOf({ channelId: first.id })} replace />
  return channels ? <EmptyState icon={MessageCircle} title={t('noChannels', 'No conversations yet')} /> : null
}
