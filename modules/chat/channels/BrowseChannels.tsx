import { holdsWords } from '~/shared/ui/optionSearch'
import { useQuery } from '@tanstack/react-query'
import { Hash } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Sheet } from '~/shared/ui/Sheet'
import { Tag } from '~/shared/ui/Tag'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { channelsQuery, publicChannelsQuery } from './channelsData'
import { useChannelActions } from './useChannelActions'

/** Every channel that one may join. */
export function BrowseChannels({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('chat')
  const host = useChatHost()
  const workspaceId = useWorkspaceId()
  const [query, setQuery] = useState('')
  const { data: own = [] } = useQuery(channelsQuery(workspaceId))
  const channels = useQuery(publicChannelsQuery(workspaceId))
  const { join } = useChannelActions()
  const open = (channelId: string) => {
    onClose()
    void host.open({ channelId })
  }
  const joinAndOpen = async (id: string) => {
    if (await join(id)) open(id)
  }
  return (
    <Sheet title={t('allChannels', 'All channels')} onClose={onClose}>
      <div className="grid gap-3 p-4">
        <SearchField label={t('findChannel', 'Search channels')} value={query} onChange={setQuery} />
        <QueryView query={channels} size="panel">
          {(all) => (
            <ul>
              {all
                .filter(({ name }) => holdsWords(name ?? '', query))
                .map(({ id, name, topic, description, member_count, is_archived }) => (
                  <li key={id} className="flex items-center gap-3 border-b py-2 text-sm">
                    <Hash size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
                    <button type="button" onClick={() => open(id)} className="min-w-0 flex-1 text-start">
                      <span className="block truncate font-medium">{name}</span>
                      <span className="block truncate text-xs text-muted-foreground">
                        {[
                          t('memberCount', {
                            count: member_count,
                            defaultValue_one: '{{count}} person',
                            defaultValue_other: '{{count}} people',
                          }),
                          topic || description,
                        ]
                          .filter(Boolean)
                          .join(' · ')}
                      </span>
                    </button>
                    {is_archived && <Tag>{t('archived', 'Archived')}</Tag>}
                    {!is_archived && !own.some((channel) => channel.id === id) && (
                      <Button size="sm" loading={false} onClick={() => joinAndOpen(id)}>
                        {t('join', 'Join')}
                      </Button>
                    )}
                  </li>
                ))}
            </ul>
          )}
        </QueryView>
      </div>
    </Sheet>
  )
}
