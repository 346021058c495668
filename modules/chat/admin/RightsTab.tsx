/*
 * Turns the list of chat rights into a read-only table, with a row for each right and a column for
 * each role. It explains the rights and enforces none.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DataTable } from '~/shared/ui/DataTable'
import { PermissionMark } from './PermissionMark'
import { chatRights, chatRoles, type ChatRole } from './rights'

/** Who may do what in the chat. */
export function RightsTab() {
  const { t, i18n } = useTranslation('chat')
  // Typed by ChatRole, so a new role does not compile until it has a name here.
  const names: Record<ChatRole, string> = {
    owner: t('admin.owner', 'Owner'),
    admin: t('admin.administrators', 'Administrators'),
    lead: t('admin.leads', 'Channel leads'),
    member: t('admin.members', 'Everyone'),
  }
  // Joins role names in the way of the current language, in English for example with "and" before
  // the last. No roles give an empty text, which the narrow list replaces with "Nobody".
  const list = new Intl.ListFormat(i18n.language)
  // Rights carry their own key and English words, so they are translated here.
  const nameOf = ({ label }: (typeof chatRights)[number]) => t(label.key, label.english)
  return (
    <>
      <p className="px-4 py-4 text-sm text-muted-foreground md:px-6">
        {t(
          'admin.rightsText',
          'Whoever creates a channel leads it. Owners and administrators see private channels only when they are in them.',
        )}
      </p>
      <DataTable
        label={t('admin.rights', 'Rights')}
        rows={chatRights}
        nameOf={nameOf}
        columns={[
          {
            id: 'right',
            label: t('admin.may', 'May'),
            width: 260,
            grow: 2,
            cell: (right) => <span className="font-medium">{nameOf(right)}</span>,
          },
          ...chatRoles.map((role) => ({
            id: role,
            label: names[role],
            width: 150,
            stays: true,
            cell: ({ roles }: (typeof chatRights)[number]) => <PermissionMark isAllowed={roles.includes(role)} />,
          })),
        ]}
        listRow={(right) => ({
          title: nameOf(right),
          detail: list.format(right.roles.map((role) => names[role])) || t('admin.nobody', 'Nobody'),
        })}
      />
    </>
  )
}
