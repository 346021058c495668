import { useQuery } from '@tanstack/react-query'
import { Crown, Ellipsis, Hash, MessageSquare, UserMinus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { Sheet } from '~/shared/ui/Sheet'
import { Tag } from '~/shared/ui/Tag'
import { TextField } from '~/shared/ui/TextField'
import { type ChatChannel, isGroup, ownerOf, type People } from './channel'
import { channelMembersQuery } from './channelsData'
import { NewChannelDialog } from './NewChannelDialog'
import { useChannelActions } from './useChannelActions'

type Props = { channel: ChatChannel; title: string; people: People; onClose: () => void }

/** Who is in a channel, what one is told of it, and its name. */
export function ChannelDetails({ channel, title, people, onClose }: Props) {
  const { t } = useTranslation('chat')
  const userId = useUserId()
  const { isAdmin } = useCurrentWorkspace()
  const actions = useChannelActions()
  const colleagues = useWorkspacePeople()
  const members = useQuery(channelMembersQuery(channel))
  const [added, setAdded] = useState<string[]>([])
  const [isConverting, setConverting] = useState(false)
  const isDirect = channel.type === 'direct'
  const isGroupChat = isGroup(channel)
  const isMember = channel.role !== null
  const leads = isAdmin || channel.role === 'admin'
  const owner = ownerOf(channel)
  const mayRename = isGroupChat || (leads && !isDirect && !channel.is_default)
  const [name, setName] = useState(isDirect ? (channel.settings.custom_name ?? '') : title)
  const [topic, setTopic] = useState(channel.topic ?? '')
  const [about, setAbout] = useState(channel.description ?? '')

  const nameOf = ({ user_id: id }: { user_id: string }) => people.get(id)?.display_name ?? '\uFFFF'
  const byName = (one: { user_id: string }, other: { user_id: string }) => nameOf(one).localeCompare(nameOf(other))
  const saveName = () => {
    const next = name.trim()
    if (isDirect && next !== (channel.settings.custom_name ?? '')) {
      void actions.change(channel, { settings: { ...channel.settings, custom_name: next } })
    } else if (!isDirect && next && next !== channel.name) {
      void actions.change(channel, { name: next }).then((isDone) => !isDone && setName(channel.name ?? ''))
    }
  }
  if (isConverting) return <NewChannelDialog conversation={channel} onClose={onClose} />
  return (
    <Sheet title={title} onClose={onClose}>
      <div className="grid gap-5 p-4">
        {mayRename && (
          <TextField
            label={t('channelName', 'Name')}
            value={name}
            onChange={setName}
            onBlur={saveName}
            maxLength={80}
          />
        )}
        {!isDirect && leads && (
          <TextField
            label={t('topic', 'Topic')}
            value={topic}
            onChange={setTopic}
            maxLength={250}
            onBlur={() =>
              topic.trim() !== (channel.topic ?? '') && void actions.change(channel, { topic: topic.trim() })
            }
          />
        )}
        {!isDirect && leads && (
          <TextField
            label={t('channelAbout', 'What it is about')}
            value={about}
            onChange={setAbout}
            onBlur={() =>
              about.trim() !== (channel.description ?? '') &&
              void actions.change(channel, { description: about.trim() })
            }
          />
        )}
        {isMember && (
          <Select
            label={t('tellMe', 'Tell me of')}
            value={channel.notification_preference || (isDirect ? 'all' : 'mentions')}
            onChange={(notification_preference) =>
              void actions.wish(channel, { notification_preference: notification_preference ?? 'mentions' })
            }
            options={[
              { value: 'all', label: t('tellAll', 'Every message') },
              { value: 'mentions', label: t('tellMentions', 'Mentions') },
              { value: 'none', label: t('tellNothing', 'Nothing') },
            ]}
          />
        )}
        {!isDirect && isMember && !channel.is_default && (
          <div className="flex items-end gap-2">
            <span className="min-w-0 flex-1">
              <PersonPicker
                label={t('addPeople', 'Add people')}
                multiple
                people={colleagues.filter(({ id }) => !members.data?.some((member) => member.user_id === id))}
                value={added}
                onChange={setAdded}
              />
            </span>
            <Button
              loading={false}
              disabled={added.length === 0}
              onClick={() => actions.add(channel, added).then((isDone) => isDone && setAdded([]))}
            >
              {t('add', 'Add')}
            </Button>
          </div>
        )}
        <QueryView query={members} size="panel">
          {(rows) => (
            <ul>
              {rows.toSorted(byName).map(({ user_id: id, role }) => {
                const person = people.get(id)
                return (
                  <li key={id} className="flex h-11 items-center gap-3 text-sm">
                    <Avatar name={person?.display_name ?? '?'} url={person?.avatar_url} />
                    <span className="min-w-0 flex-1 truncate">
                      {person?.display_name ?? t('formerColleague', 'Former colleague')}
                    </span>
                    {!isDirect && id === owner && <Tag>{t('owner', 'Owner')}</Tag>}
                    {!isDirect && id !== owner && role === 'admin' && <Tag>{t('admin', 'Admin')}</Tag>}
                    {id !== userId && (
                      <DropdownMenu
                        align="end"
                        trigger={
                          <IconButton
                            icon={Ellipsis}
                            size="sm"
                            label={t('moreAbout', 'More about {{name}}', { name: person?.display_name ?? '' })}
                          />
                        }
                        entries={[
                          {
                            label: t('writeMessage', 'Write a message'),
                            icon: MessageSquare,
                            onSelect: () => void actions.writeTo([id]).then((isDone) => isDone && onClose()),
                          },
                          !isDirect &&
                            (owner === userId || isAdmin) &&
                            id !== owner && {
                              label: t('handOver', 'Hand the channel over'),
                              icon: Crown,
                              onSelect: () => void actions.handOver(channel, id),
                            },
                          !isDirect &&
                            leads &&
                            !channel.is_default && {
                              label: t('remove', 'Remove'),
                              icon: UserMinus,
                              danger: true,
                              onSelect: () => void actions.remove(channel, id),
                            },
                        ]}
                      />
                    )}
                  </li>
                )
              })}
            </ul>
          )}
        </QueryView>
        {isGroupChat && (
          <div className="border-t pt-4">
            <Button icon={Hash} onClick={() => setConverting(true)}>
              {t('turnIntoChannel', 'Turn into a private channel')}
            </Button>
          </div>
        )}
      </div>
    </Sheet>
  )
}
