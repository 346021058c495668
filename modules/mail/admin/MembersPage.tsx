/*
 * Joins four sources into one row per colleague: the people of the workspace, the mailboxes, the
 * named readers of shared mailboxes, and the groups. The table waits for the mailboxes alone; the
 * readers and groups start as empty lists and fill in as they load. A colleague without a mailbox
 * of their own gets a button that opens the dialog for making one. Once it is made, every query
 * whose key begins with 'mail-admin' is marked stale, so those on screen load again.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { MailPlus } from 'lucide-react'
import { useState } from 'react'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { QueryView } from '~/shared/ui/QueryView'
import { AdminPage } from './AdminPage'
import { groupsQuery, overviewQuery, sharedMembersQuery } from './mailAdminData'

const ColleagueMailboxDialog = nextPart(() =>
  import('./ColleagueMailboxDialog').then((file) => file.ColleagueMailboxDialog),
)

/**
 * The three lists hold words ready to show, addresses in the first two and group names in the
 * last, not ids.
 */
type Row = { id: string; name: string; own: string[]; shared: string[]; groups: string[] }

/** Where each colleague reads mail: in their own mailboxes, in those of the team, and by groups. */
export function MembersPage() {
  const { t, i18n } = useTranslation('mailAdmin')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const overview = useQuery(overviewQuery(workspaceId))
  const { data: named = [] } = useQuery(sharedMembersQuery(workspaceId))
  const { data: groups = [] } = useQuery(groupsQuery(workspaceId))
  const people = useWorkspacePeople()
  // Holds the whole row whose button was pressed, which has the id and name that the dialog needs;
  // undefined means closed. The dialog is keyed by the id, so its suggested address belongs to the
  // right person.
  const [without, giveMailbox] = useState<Row>()
  const list = (words: string[]) => new Intl.ListFormat(i18n.language, { type: 'unit' }).format(words)
  // Goes through people, not mailboxes, so somebody with no mail at all still has a row. A mailbox
  // whose owner is not among the people shows up in no row. Returning [] inside flatMap drops an
  // entry, which filters and maps in one step.
  const rowsOf = (mailboxes: NonNullable<typeof overview.data>['mailboxes']): Row[] =>
    people.map(({ id, name }) => ({
      id,
      name,
      own: mailboxes.flatMap(({ user_id, email_address }) => (user_id === id ? email_address : [])),
      shared: mailboxes.flatMap((mailbox) => {
        const readers = named.filter(({ mailbox_id }) => mailbox_id === mailbox.id)
        // No named readers means that everybody reads the mailbox. With Ada as the one named
        // reader, Ada gets it and Ben does not; with none named, both do.
        const isReader = readers.length === 0 || readers.some(({ user_id }) => user_id === id)
        // A null user_id is what makes a mailbox shared. One that has an owner never lands here,
        // even if readers are named for it.
        return mailbox.user_id === null && isReader ? mailbox.email_address : []
      }),
      groups: groups.flatMap((group) => (group.member_ids.includes(id) ? group.name : [])),
    }))
  // Used twice: as the table cell, and as the menu of the narrow list row, where it is asked for
  // just when own is empty and so always gives the button.
  const ownCell = (row: Row) =>
    row.own.length > 0 ? (
      list(row.own)
    ) : (
      <Button size="xs" icon={MailPlus} onClick={() => giveMailbox(row)}>
        {t('members.give', 'Make a mailbox')}
      </Button>
    )
  return (
    <AdminPage id="members" ground="sheet" scrolls={false}>
      <QueryView query={overview} errorTitle={t('members.failed', 'The members could not be loaded')}>
        {({ mailboxes }) => (
          <DataTable
            label={t('members.title', 'Members')}
            rows={rowsOf(mailboxes)}
            nameOf={({ name }) => name}
            columns={[
              {
                id: 'name',
                label: t('members.name', 'Name'),
                width: 160,
                sortBy: ({ name }) => name,
                cell: ({ name }) => name,
              },
              {
                id: 'own',
                label: t('members.own', 'Own mailbox'),
                width: 220,
                // Sorts by the first address, though the cell may show several; without a mailbox
                // the value is undefined.
                sortBy: ({ own }) => own[0],
                cell: ownCell,
              },
              {
                id: 'shared',
                label: t('members.shared', 'Reads with the team'),
                width: 240,
                cell: ({ shared }) => list(shared),
              },
              { id: 'groups', label: t('groups.title', 'Groups'), width: 160, cell: (row) => list(row.groups) },
            ]}
            listRow={(row) => ({
              title: row.name,
              detail: list([...row.own, ...row.shared, ...row.groups]) || t('members.none', 'No mailbox yet'),
              menu: row.own.length === 0 && ownCell(row),
            })}
          />
        )}
      </QueryView>
      {without && (
        <ColleagueMailboxDialog
          key={without.id}
          person={without}
          onClose={() => giveMailbox(undefined)}
          onMade={() => void queryClient.invalidateQueries({ queryKey: ['mail-admin'] })}
        />
      )}
    </AdminPage>
  )
}
