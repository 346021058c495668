import { ExternalLink, Pin, Smartphone, X } from 'lucide-react'
import { useQuery } from '@tanstack/react-query'
import { type RefObject, useEffect, useMemo, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { AnnouncementErrorBoundary } from '~/shared/announcements/AnnouncementErrorBoundary'
import { CommandCentreErrorFallback } from '~/shared/errors/CommandCentreErrorFallback'
import { IconButton } from '~/shared/ui/IconButton'
import { Tabs } from '~/shared/ui/Tabs'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { ChannelList } from '~/modules/chat/channels/ChannelList'
import { newsCountsQuery } from '~/modules/chat/catchUp/newsData'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { type ChatHost, ChatHostContext, keepView } from '~/modules/chat/hosts/chatHost'
import { inChatWorkspace } from '~/modules/chat/hosts/chatWorkspace'
import { ChannelPage } from '~/modules/chat/page/ChannelPage'
import { ConnectionStatusLine } from '~/modules/chat/page/ConnectionStatusLine'
import { ViewPage } from '~/modules/chat/page/ViewPage'
import { changeChatDock, useChatDock, wasJustOpened } from './chatDockStore'
import { DockCatchUpPanel } from './DockCatchUpPanel'
import { DockConversationList } from './DockConversationList'
import { DockQuickFilters } from './DockQuickFilters'
import { openCentre } from './openCentre'

type Props = {
  /** In a window of its own there is nothing to pin it to. */
  isWindow?: boolean
}

/** List, conversation and thread one after the other, and what waits in all of the application. */
export const DockContent = inChatWorkspace(function DockContent({ isWindow = false }: Props) {
  const { t } = useTranslation('chat')
  const { place, activeDockPanel } = useChatDock()
  const { isAppEnabled, isLoading } = useModuleAccess()
  const hasChat = isLoading || isAppEnabled('chat')
  const tab = hasChat ? (activeDockPanel ?? 'chat') : 'catchup'
  /** What was open when the page was left is there again, and waits until somebody turns to it. */
  const [first] = useState({ place, isAsked: isWindow || wasJustOpened() })
  const takesFocus = first.isAsked || place !== first.place
  const host = useMemo<ChatHost>(
    () => ({
      place,
      open: (next) => changeChatDock({ place: keepView(place, next), activeDockPanel: null }),
      isNarrow: true,
      isDock: true,
      takesFocus,
    }),
    [place, takesFocus],
  )
  const { data: counts } = useQuery({ ...newsCountsQuery(useWorkspaceId()), enabled: hasChat })
  useAutoSelectDefaultChannel(hasChat)
  const content = useRef<HTMLDivElement>(null)
  useKeptFocus(content, `${tab} ${place.view}`)
  return (
    <ChatHostContext value={host}>
      <header className="flex h-11 shrink-0 items-center gap-0.5 border-b px-2">
        <span className="flex-1">
          <span className="inline-flex">
            <Tabs
              label={t('i18n.commandCentreViews', 'Command centre views')}
              variant="segmented"
              value={tab}
              onChange={(next) => changeChatDock({ activeDockPanel: next === 'catchup' ? next : null })}
              tabs={[
                ...(hasChat ? [{ value: 'chat' as const, label: t('i18n.chat', 'Chat') }] : []),
                { value: 'catchup', label: t('i18n.catchUp2', 'Catch up'), count: counts?.cards, isUnread: true },
              ]}
            />
          </span>
        </span>
        {!isWindow && tab === 'catchup' && <PhoneButton />}
        {!isWindow && <DockButtons />}
      </header>
      <div ref={content} tabIndex={-1} className="flex min-h-0 flex-1 flex-col outline-none">
        <AnnouncementErrorBoundary fallback={<CommandCentreErrorFallback compact />}>
          {tab === 'catchup' ? (
            <DockCatchUpPanel hasChat={hasChat} />
          ) : place.channelId ? (
            <ChannelPage channelId={place.channelId} />
          ) : place.view ? (
            <ViewPage view={place.view} />
          ) : (
            <div className="flex min-h-0 flex-1 flex-col px-2 pt-2">
              <ChannelList>
                <DockQuickFilters />
                <DockConversationList />
              </ChannelList>
            </div>
          )}
        </AnnouncementErrorBoundary>
      </div>
      <ConnectionStatusLine />
    </ChatHostContext>
  )
})

/** What was pressed is gone once the next view is there. Its keys go on in the dock, and not on the page beside it. */
function useKeptFocus(content: RefObject<HTMLElement | null>, view: string) {
  const shown = useRef(view)
  useEffect(() => {
    if (shown.current === view) return
    shown.current = view
    if (document.activeElement === document.body) content.current?.focus()
  }, [content, view])
}

/** Who opens the dock for the first time finds the channel of all colleagues there. */
function useAutoSelectDefaultChannel(hasChat: boolean) {
  const { place, activeDockPanel, autoSelectedGeneral } = useChatDock()
  const isWaiting = hasChat && !autoSelectedGeneral && !activeDockPanel
  const { data: channels } = useQuery({ ...channelsQuery(useWorkspaceId()), enabled: hasChat })
  useEffect(() => {
    if (!isWaiting || !channels) return
    const general = channels.find(({ is_default }) => is_default)?.id
    changeChatDock({ autoSelectedGeneral: true, ...(!place.channelId && { place: { channelId: general } }) })
  }, [isWaiting, channels, place.channelId])
}

function PhoneButton() {
  const { t } = useTranslation('chat')
  const navigate = useNavigate()
  return (
    <IconButton
      icon={Smartphone}
      label={t('catchUp.phone.title', 'Get Zorvex on your phone')}
      onClick={() => void navigate('/home/install')}
    />
  )
}

function DockButtons() {
  const { t } = useTranslation('chat')
  const { mode } = useChatDock()
  const hasRoom = useMatchMedia('(min-width: 80rem)')
  const isPinned = mode === 'pinned'
  const popOut = () => openCentre(t) && changeChatDock({ open: false })
  return (
    <>
      <IconButton
        icon={ExternalLink}
        label={t('i18n.popOutCommandCentre', 'Pop out into its own window')}
        onClick={popOut}
      />
      {hasRoom && (
        <IconButton
          icon={Pin}
          label={isPinned ? t('unpinDock', 'Unpin dock') : t('pinDock', 'Pin dock')}
          aria-pressed={isPinned}
          onClick={() => changeChatDock({ mode: isPinned ? 'floating' : 'pinned' })}
        />
      )}
      <IconButton
        icon={X}
        label={t('i18n.closeChatDock', 'Close chat dock')}
        onClick={() => changeChatDock({ open: false })}
      />
    </>
  )
}
