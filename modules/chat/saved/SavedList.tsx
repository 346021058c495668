import { useQuery } from '@tanstack/react-query'
import { Bookmark, BookmarkX } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { channelTitle } from '~/modules/chat/channels/channel'
import { channelsQuery } from '~/modules/chat/channels/channelsData'
import { useChatPeople } from '~/modules/chat/channels/useChatPeople'
import { ChatLink } from '~/modules/chat/hosts/ChatLink'
import { placeOfMessage } from '~/modules/chat/hosts/chatPlace'
import { plainMessage } from '~/modules/chat/services/messageBlocks'
import { useSaved } from './useSaved'

export function SavedList() {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const people = useChatPeople()
  const { data: channels } = useQuery(channelsQuery(useWorkspaceId()))
  const { saved, toggleSaved } = useSaved()
  return (
    <div className="min-h-0 flex-1 overflow-y-auto">
      <QueryView
        query={saved}
        size="panel"
        errorTitle={t('saved.failed', 'Saved messages could not be loaded')}
        empty={
          <EmptyState
            size="panel"
            icon={Bookmark}
            title={t('saved.nothing', 'Nothing saved yet')}
            text={t('saved.use', 'Save a message to find it here later')}
          />
        }
      >
        {(messages) => (
          <ul>
            {messages.map((message) => {
              const person = people.get(message.user_id)
              const channel = channels?.find(({ id }) => id === message.channel_id)
              return (
                <li key={message.id} className="relative border-b hover:bg-hover">
                  <ChatLink
                    place={placeOfMessage(message)}
                    className="ring-inset-focus flex gap-3 py-2.5 ps-4 pe-12 text-sm"
                  >
                    <Avatar name={person?.display_name ?? '?'} url={person?.avatar_url} size={28} />
                    <span className="min-w-0 flex-1">
                      <span className="flex gap-1.5">
                        <span className="truncate font-semibold">
                          {person?.shortName ?? t('formerColleague', 'Former colleague')}
                        </span>
                        <span className="truncate text-muted-foreground">
                          {channel && channelTitle(channel, userId, people)}
                        </span>
                        <span className="shrink-0 text-xs leading-5 text-subtle-foreground">
                          <Moment value={message.created_at} />
                        </span>
                      </span>
                      <span className="line-clamp-3">
                        {plainMessage(message.content) || message.attachments[0]?.name}
                      </span>
                    </span>
                  </ChatLink>
                  <span className="absolute end-2 top-2">
                    <IconButton
                      icon={BookmarkX}
                      size="sm"
                      label={t('saved.remove', 'Remove from saved')}
                      onClick={() => void toggleSaved(message)}
                    />
                  </span>
                </li>
              )
            })}
          </ul>
        )}
      </QueryView>
    </div>
  )
}
