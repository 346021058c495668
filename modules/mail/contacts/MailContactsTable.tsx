import { useQuery } from '@tanstack/react-query'
import { BookUser, Download, Mail, Share2, Trash2, Upload, UserMinus, Users } from 'lucide-react'
import { useMemo, useState, type ReactNode } from 'react'
import { useLocation } from 'react-router'
import { writeMail } from '~/shared/mail/writeMail'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import type { ListControl } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { groupOf, nameOfContact, type ContactParts } from './mailContacts'
import { mailContactColumns } from './mailContactColumns'
import { mailContactsPageQuery } from './mailContactsData'
import type { ContactsInChange } from './useMailContactChanges'

const GroupsDialog = nextPart(() => import('./GroupsDialog').then((file) => file.GroupsDialog))

type Props = {
  control: ListControl
  parts: ContactParts | undefined
  openId: string | undefined
  changes: ContactsInChange
  onExport: (ids: string[]) => unknown
  onImport: () => void
  newContact: ReactNode
}

/** The contacts, and what can be done with several of them at once. */
export function MailContactsTable({ control, parts, openId, changes, onExport, onImport, newContact }: Props) {
  const { t } = useTranslation('addressBook')
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const page = useQuery(mailContactsPageQuery(workspaceId, control.state, userId))
  const [groupedIds, setGrouped] = useState<string[]>()
  const { search } = useLocation()
  const addressOf = useMemo(
    () => (id: string) => {
      const next = new URLSearchParams(search)
      next.set('contact', id)
      return `?${next}`
    },
    [search],
  )
  const columns = useMemo(() => mailContactColumns(addressOf, userId), [addressOf, userId])
  const group = groupOf(control.state.filters.in?.[0])
  return (
    <>
      <ListBar control={control} searchLabel={t('search', 'Search contacts')} columns={columns} without={['in']} />
      <RecordTable
        control={control}
        query={page}
        columns={columns}
        total={control.isNarrowed ? undefined : parts?.all}
        label={t('title', 'Contacts')}
        nameOf={nameOfContact}
        openId={openId}
        listRow={(contact) => ({
          href: addressOf(contact.id),
          mark: <Avatar name={nameOfContact(contact)} url={contact.avatar} size={36} />,
          title: nameOfContact(contact),
          detail: contact.company || contact.email,
        })}
        actionsFor={(rows, clear) => {
          const ids = rows.map(({ id }) => id)
          return [
            {
              label: t('write', 'Write email'),
              icon: Mail,
              onSelect: () => writeMail({ to: rows.map(({ email }) => email).join(', ') }),
            },
            { label: t('addToGroup', 'Add to group'), icon: Users, onSelect: () => setGrouped(ids) },
            { label: t('export', 'Export'), icon: Download, onSelect: () => void onExport(ids) },
            {
              label: t('common:delete', 'Delete'),
              icon: Trash2,
              onSelect: () => {
                changes.remove.mutate(ids)
                clear()
              },
            },
            {
              label: t('share', 'Share with the workspace'),
              icon: Share2,
              onSelect: () => changes.change.mutate({ ids, changes: { is_private: false } }),
            },
            ...(group
              ? [
                  {
                    label: t('removeFromGroup', 'Remove from group'),
                    icon: UserMinus,
                    onSelect: () => changes.group.mutate({ ids, name: group, isIn: false }),
                  },
                ]
              : []),
          ]
        }}
        empty={
          <EmptyState
            icon={BookUser}
            title={t('empty', 'No contacts yet')}
            text={t('use', 'Keep the people you write to, and find them by the first letters of their names')}
            actions={
              <>
                <Button icon={Upload} onClick={onImport}>
                  {t('import.title', 'Import contacts')}
                </Button>
                {newContact}
              </>
            }
          />
        }
        noMatch={t('noMatch', 'No contacts match')}
        failed={t('failed', 'Your contacts could not be loaded')}
      />
      {groupedIds && (
        <GroupsDialog
          count={groupedIds.length}
          groups={parts?.groups.map(({ name }) => name) ?? []}
          onClose={() => setGrouped(undefined)}
          onAdd={(name) => changes.group.mutateAsync({ ids: groupedIds, name, isIn: true })}
        />
      )}
    </>
  )
}
