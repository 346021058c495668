/*
 * Lists the workspace's channels in a table and lets administrators act on one or on several. The
 * same function decides the actions for a row's menu and for the bar below a selection, so both
 * follow the same rules. The selection is kept as ids and matched against the loaded channels at
 * each render. An action that succeeds empties the selection; one that fails leaves it for another
 * try.
 */
import { Archive, ArchiveRestore, Hash, Lock, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { Person } from '~/shared/people/Person'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { QueryView } from '~/shared/ui/QueryView'
import { SelectionBar, type SelectionAction } from '~/shared/ui/SelectionBar'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tag } from '~/shared/ui/Tag'
import { addressOf } from '~/modules/chat/hosts/chatPlace'
import type { AdminChannel } from './adminChannels'
import { useAdminChannels } from './useAdminChannels'

/** All channels, several of which are archived, restored or deleted at once. */
export function ChannelsTab() {
  const { t } = useTranslation('chat')
  // One isBusy serves all actions, so while it is set each of them shows as loading, in the row
  // menus and in the bar.
  const { channels, isBusy, setArchived, remove } = useAdminChannels()
  const isOwner = useCurrentWorkspace().currentMembership?.role === 'owner'
  // Ids and not channels, so that archived or default is read from the current list and not from
  // an older copy.
  const [ids, setIds] = useState(new Set<string>())
  const clear = () => setIds(new Set())
  /** What the database would do with some of them. */
  const actionsFor = (chosen: AdminChannel[]): SelectionAction[] => {
    const archived = chosen.filter(({ is_archived }) => is_archived)
    const open = chosen.filter(({ is_archived }) => !is_archived)
    // The work answers with true when it is done. On false the selection stays as it was.
    const act = (work: Promise<boolean>) => void work.then((isDone) => isDone && clear())
    // A default channel can be archived by an owner alone. One ordinary open channel among the
    // chosen is enough to offer it to others too. With no open channel this is false.
    const canArchive = open.some(({ is_default }) => isOwner || !is_default)
    // An action that does not apply is false here and is filtered out at the end. A mixed choice
    // gets both Archive and Restore, each for its own part: of three channels with one archived,
    // Archive takes two and Restore takes one.
    return [
      canArchive && {
        label: t('admin.archive', 'Archive'),
        icon: Archive,
        loading: isBusy,
        onSelect: () => act(setArchived(open, true)),
      },
      archived.length > 0 && {
        label: t('channel.restore', 'Restore'),
        icon: ArchiveRestore,
        loading: isBusy,
        onSelect: () => act(setArchived(archived, false)),
      },
      chosen.some(({ is_default }) => !is_default) && {
        label: t('delete', 'Delete'),
        icon: Trash2,
        danger: true,
        loading: isBusy,
        // Offered when at least one of the chosen is not a default channel, but the whole choice
        // is handed on, archived or not.
        onSelect: () => act(remove(chosen)),
      },
    ].filter((action) => action !== false)
  }
  // Also what the column is sorted by, so the order follows the translated words. Any type other
  // than private reads as open to all.
  const kindOf = ({ type }: AdminChannel) =>
    type === 'private' ? t('admin.private', 'Private') : t('admin.public', 'Open to all')
  return (
    <QueryView
      query={channels}
      skeleton={<Skeleton rows={12} />}
      errorTitle={t('channelsFailed', 'The channels could not be loaded')}
    >
      {(all) => {
        // An id whose channel has left the list is passed over, so the bar counts and acts on
        // channels that still exist.
        const chosen = all.filter(({ id }) => ids.has(id))
        return (
          <>
            <DataTable
              label={t('channels', 'Channels')}
              rows={all}
              nameOf={({ name }) => name ?? ''}
              selection={{ ids, onChange: setIds }}
              menuOf={(channel) => actionsFor([channel])}
              columns={[
                {
                  id: 'name',
                  label: t('admin.name', 'Name'),
                  width: 220,
                  grow: 2,
                  sortBy: ({ name }) => name,
                  cell: (channel) => (
                    <span className="flex min-w-0 items-center gap-2">
                      {channel.type === 'private' ? (
                        <Lock size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
                      ) : (
                        <Hash size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
                      )}
                      <Link
                        to={addressOf({ channelId: channel.id })}
                        className="touch-target relative ring-inset-focus min-w-0 overflow-x-clip text-ellipsis whitespace-nowrap font-medium hover:underline"
                      >
                        {channel.name}
                      </Link>
                      {channel.is_archived && <Tag>{t('archived', 'Archived')}</Tag>}
                    </span>
                  ),
                },
                {
                  id: 'description',
                  label: t('admin.description', 'Description'),
                  width: 200,
                  grow: 2,
                  // An empty description gets the dash as well, not just a missing one.
                  cell: ({ description }) => (
                    <span className="truncate text-muted-foreground">{description || '—'}</span>
                  ),
                },
                { id: 'type', label: t('admin.kind', 'Kind'), width: 120, sortBy: kindOf, cell: kindOf },
                {
                  id: 'people',
                  label: t('admin.people', 'People'),
                  width: 96,
                  isEnd: true,
                  // Sorted by the number itself, so 9 comes before 10.
                  sortBy: ({ member_count }) => member_count,
                  cell: ({ member_count }) => <span className="tnum">{member_count}</span>,
                },
                {
                  id: 'by',
                  label: t('admin.createdBy', 'Created by'),
                  width: 160,
                  // A channel without a known creator gets a dash in place of a person.
                  cell: ({ created_by }) => (created_by ? <Person id={created_by} /> : '—'),
                },
                {
                  id: 'created',
                  label: t('admin.created', 'Created'),
                  width: 110,
                  grow: 0,
                  // Sorts by the stored value, not by the day as it is displayed.
                  sortBy: ({ created_at }) => created_at,
                  cell: ({ created_at }) => <Day value={created_at} />,
                },
              ]}
              listRow={(channel) => ({
                href: addressOf({ channelId: channel.id }),
                title: channel.name ?? '',
                detail: [
                  kindOf(channel),
                  t('memberCount', {
                    count: channel.member_count,
                    defaultValue_one: '{{count}} person',
                    defaultValue_other: '{{count}} people',
                  }),
                ].join(' · '),
                badge: channel.is_archived && <Tag>{t('archived', 'Archived')}</Tag>,
              })}
            />
            {chosen.length > 0 && <SelectionBar count={chosen.length} actions={actionsFor(chosen)} onClear={clear} />}
          </>
        )
      }}
    </QueryView>
  )
}
