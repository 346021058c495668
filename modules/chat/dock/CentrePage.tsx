import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useImmersion } from '~/shared/ui/useImmersion'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { inChatWorkspace } from '~/modules/chat/hosts/chatWorkspace'
import { changeChatDock, useChatDock } from './chatDockStore'
import { DockContent } from './DockContent'

/** What the dock shows, in a window of its own. It begins with the channel of all colleagues. */
export const CentrePage = inChatWorkspace(function CentrePage() {
  const { t } = useTranslation('chat')
  const [address] = useSearchParams()
  const { place } = useChatDock()
  const { data: channels } = useQuery(channelsQuery(useWorkspaceId()))
  const general = channels?.find(({ is_default }) => is_default)?.id
  const [channelId, thread] = [address.get('channelId'), address.get('thread')]
  const begin = useEffectEvent(() => {
    if (channelId) return changeChatDock({ activeDockPanel: null, place: { channelId, ...(thread && { thread }) } })
    const isCatchUp = address.get('tab') === 'catchup'
    const isTeamChat = address.has('app') || !place.channelId
    changeChatDock({
      activeDockPanel: isCatchUp ? 'catchup' : null,
      ...(isTeamChat && !isCatchUp && { place: { channelId: general } }),
    })
  })
  // #general may be archived.
  const isLoaded = channels !== undefined
  useEffect(() => {
    if (isLoaded) begin()
    // A message that is clicked meanwhile names another conversation.
  }, [isLoaded, channelId, thread])
  usePageTitle(t('chat', 'Chat'))
  useImmersion('chat')
  return (
    <main className="flex h-dvh flex-col bg-card pt-[var(--page-inset-top)] pb-[var(--page-inset-bottom)] [--ground:hsl(var(--card))]">
      <DockContent isWindow />
    </main>
  )
})
