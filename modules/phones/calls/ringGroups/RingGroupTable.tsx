/*
 * Shows the ring groups of the workspace in a table and opens the dialog for one of them or for a
 * new one. Which one is open is decided by the parent: a click calls onOpen, and the id comes back
 * as openId. Groups, numbers and colleagues are loaded separately and joined here by id, so a cell
 * can be incomplete until all three have arrived. Deleting starts in the dialog but is asked about
 * and carried out here, since the dialog is closed by then.
 */
import { PhoneCall, Plus } from 'lucide-react'
import { nextPart } from '~/packages/core/boot/promptPart'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useManagedNumbers } from '~/modules/phones/calls/numbers/numbersData'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { type RingGroup, useDeleteRingGroup, useRingGroups } from './ringGroupsData'

/**
 * The dynamic import keeps the code of the dialog out of this module, and the named export is
 * picked from it once loaded.
 */
const RingGroupDialog = nextPart(() => import('./RingGroupDialog').then((file) => file.RingGroupDialog))

type Props = {
  /** The group that is open, or "new". */
  openId: string | null
  /**
   * Called without an id, it closes what is open.
   */
  onOpen: (id?: string) => void
}

/** The ring groups of the workspace. */
export function RingGroupTable({ openId, onOpen }: Props) {
  const { t, i18n } = useTranslation('comms')
  const query = useRingGroups(useWorkspaceId())
  const { data: numbers = [] } = useManagedNumbers()
  const { members } = useWorkspaceMembers()
  const remove = useDeleteRingGroup(t('ringGroup.notDeleted', 'The ring group could not be deleted'))
  // Undefined for "new", while the groups load, and for an id that is not in the list. Only "new"
  // opens an empty dialog, so an unknown id does not turn into making a group. The dialog has
  // openId as its key, because it keeps the id and time of its group in state and has to start
  // afresh for another one.
  const open = query.data?.find(({ id }) => id === openId)
  // Joins the words as the chosen language does, without an "and": in English, "Ada, Ben, Cleo".
  const list = (words: string[]) => new Intl.ListFormat(i18n.language, { type: 'unit' }).format(words)
  // A number is shown formatted, a colleague by name. One without a known name gives an empty
  // array, which flatMap drops, so no gap appears between the commas.
  const people = (group: RingGroup) =>
    list(
      group.members.flatMap(
        ({ member_user_id, member_e164 }) =>
          (member_e164 && formatPhoneForDisplay(member_e164)) ||
          (members.find(({ user_id }) => user_id === member_user_id)?.display_name ?? []),
      ),
    )
  // The link is kept on the number, not on the group, so this goes through all numbers and picks
  // those that are routed to this one.
  const numbersOf = ({ id }: RingGroup) =>
    list(
      numbers.flatMap((number) =>
        number.route_ring_group_id === id ? formatPhoneForDisplay(number.phone_number) : [],
      ),
    )
  const way = ({ strategy }: RingGroup) =>
    strategy === 'order' ? t('ringGroup.inOrder', 'One after another') : t('ringGroup.together', 'All at once')

  // Closes the dialog before asking, so that the question does not stand on top of it. Whoever
  // then says no is back at the table, and changes not yet saved in the dialog are gone.
  async function askToRemove({ id, name }: RingGroup) {
    onOpen()
    const isSure = await askToConfirm({
      title: t('ringGroup.deleteTitle', 'Delete {{name}}?', { name }),
      text: t('ringGroup.deleteText', 'Calls to its numbers then go to their owners.'),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) remove.mutate(id)
  }

  return (
    <>
      <QueryView
        query={query}
        errorTitle={t('ringGroup.notLoaded', 'The ring groups could not be loaded')}
        empty={
          <EmptyState
            icon={PhoneCall}
            title={t('ringGroup.none', 'No ring groups yet')}
            text={t('ringGroup.noneText', 'Let a number ring several colleagues. Whoever answers first gets the call')}
            actions={
              <Button icon={Plus} onClick={() => onOpen('new')}>
                {t('ringGroup.new', 'New Ring Group')}
              </Button>
            }
          />
        }
      >
        {(groups) => (
          <DataTable
            label={t('ringGroup.title', 'Ring groups')}
            rows={groups}
            openId={open?.id}
            nameOf={({ name }) => name}
            columns={[
              {
                id: 'name',
                label: t('ringGroup.name', 'Name'),
                width: 160,
                sortBy: ({ name }) => name,
                cell: ({ id, name }) => <RowButton onClick={() => onOpen(id)}>{name}</RowButton>,
              },
              { id: 'people', label: t('ringGroup.members', 'Who it rings'), width: 240, grow: 2, cell: people },
              { id: 'way', label: t('ringGroup.strategy', 'How it rings'), width: 150, sortBy: way, cell: way },
              { id: 'numbers', label: t('ringGroup.numbers', 'Numbers'), width: 170, cell: numbersOf },
            ]}
            listRow={(group) => ({
              onOpen: () => onOpen(group.id),
              title: group.name,
              detail: people(group),
            })}
          />
        )}
      </QueryView>
      {(open || openId === 'new') && (
        <RingGroupDialog
          key={openId}
          group={open}
          onClose={() => onOpen()}
          onDelete={open && (() => void askToRemove(open))}
        />
      )}
    </>
  )
}
