/*
 * Lists the mail groups in a table and opens, makes or deletes them. One piece of state, openId,
 * decides which dialog is on screen, and the row buttons, the row menu and the New Group button
 * all set it. The opened group is looked up in the query's data by that id, so the dialog follows
 * the loaded list instead of a copy. Deleting goes through a confirmation first and then the
 * delete_group mutation.
 */
import { useQuery } from '@tanstack/react-query'
import { Pencil, Plus, Trash2, UsersRound } from 'lucide-react'
import { useState } from 'react'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { AdminPage } from './AdminPage'
import { groupsQuery, type MailGroup } from './mailAdminData'
import { useMailAdmin } from './useMailAdmin'
import { useSenderNames } from './useSenderNames'

/**
 * The dynamic import keeps the dialog and its form fields out of this page's own bundle; then()
 * picks the named export.
 */
const GroupDialog = nextPart(() => import('./GroupDialog').then((file) => file.GroupDialog))

/** Addresses that lead to several people. */
export function GroupsPage() {
  const { t, i18n } = useTranslation('mailAdmin')
  const groups = useQuery(groupsQuery(useWorkspaceId()))
  const people = useWorkspacePeople()
  const senders = useSenderNames()
  const remove = useMailAdmin('delete_group', t('groups.notDeleted', 'The group could not be deleted'))
  // Three cases share this value: undefined for no dialog, 'new' for an empty one, and otherwise
  // the id of a group.
  const [openId, open] = useState<string>()
  // Finds nothing for 'new', so the dialog gets no group and starts empty. It also finds nothing
  // once a group has left the list, and then the dialog goes away by itself. The dialog is keyed
  // by openId, because its form would otherwise keep the values of the group opened before.
  const opened = groups.data?.find(({ id }) => id === openId)
  // Names follow the order of the workspace people, not that of member_ids, and an id that matches
  // nobody there is left out. Outside addresses come last as they are: with Ada and Ben as members
  // and one outsider, English shows three entries parted by commas.
  const namesOf = ({ member_ids, external_members }: MailGroup) =>
    new Intl.ListFormat(i18n.language, { type: 'unit' }).format([
      ...people.flatMap(({ id, name }) => (member_ids.includes(id) ? name : [])),
      ...external_members,
    ])
  // Takes name and address from the row, so the question names exactly what is lost. The mutation
  // runs after a yes; any other answer ends here without a change.
  async function askToDelete({ id, name, email_address: address }: MailGroup) {
    const isSure = await askToConfirm({
      title: t('groups.deleteTitle', 'Delete {{name}}?', { name }),
      text: t('groups.deleteText', 'Email to {{address}} then reaches nobody.', { address }),
      action: t('common:delete', 'Delete'),
    })
    if (isSure) remove.mutate({ groupId: id })
  }
  const menuOf = (group: MailGroup): MenuEntry[] => [
    { label: t('accounts.change', 'Change'), icon: Pencil, onSelect: () => open(group.id) },
    {
      label: t('common:delete', 'Delete'),
      icon: Trash2,
      danger: true,
      // The promise is dropped on purpose with void, since the menu has no use for the answer.
      onSelect: () => void askToDelete(group),
    },
  ]
  // One element serves both the page's actions and the empty state, so the two buttons cannot
  // drift apart.
  const make = (
    <Button variant="primary" icon={Plus} onClick={() => open('new')}>
      {t('groups.new', 'New Group')}
    </Button>
  )
  return (
    <AdminPage id="groups" ground="sheet" scrolls={false} actions={make}>
      <QueryView
        query={groups}
        errorTitle={t('groups.failed', 'The groups could not be loaded')}
        empty={
          <EmptyState
            icon={UsersRound}
            title={t('groups.none', 'No groups yet')}
            text={t('groups.noneText', 'One address, and everybody in the group gets the email')}
            actions={make}
          />
        }
      >
        {(rows) => (
          <DataTable
            label={t('groups.title', 'Groups')}
            rows={rows}
            nameOf={({ name }) => name}
            openId={openId}
            columns={[
              {
                id: 'name',
                label: t('groups.name', 'Name'),
                width: 140,
                sortBy: ({ name }) => name,
                cell: ({ id, name }) => <RowButton onClick={() => open(id)}>{name}</RowButton>,
              },
              {
                id: 'address',
                label: t('comms:address', 'Address'),
                width: 260,
                // Sorting and showing use the same string, so the order matches what is read in
                // the column.
                sortBy: ({ email_address }) => email_address,
                cell: ({ email_address }) => email_address,
              },
              { id: 'people', label: t('groups.people', 'Who gets the email'), width: 240, grow: 2, cell: namesOf },
              {
                id: 'senders',
                label: t('groups.senders', 'Who may write'),
                width: 170,
                // The stored value is turned into its translated label through the same options
                // that the dialog offers. A value missing from them leaves the cell empty.
                cell: ({ allowed_senders }) => senders.find(({ value }) => value === allowed_senders)?.label,
              },
            ]}
            menuOf={menuOf}
            listRow={(group) => ({
              onOpen: () => open(group.id),
              title: group.name,
              detail: group.email_address,
            })}
          />
        )}
      </QueryView>
      {(opened || openId === 'new') && <GroupDialog key={openId} group={opened} onClose={() => open(undefined)} />}
    </AdminPage>
  )
}
