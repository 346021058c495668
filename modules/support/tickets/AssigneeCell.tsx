import { UserPlus, UserX } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Person } from '~/shared/people/Person'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Avatar } from '~/shared/ui/Avatar'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useTicketRights } from './useTicketRights'
import { useSupportTicketMutations } from './useSupportTicketMutations'

/** Everybody to whom tickets can be given. */
export function useAssigneeEntries(onChoose: (userId: string | null) => void, chosen?: string | null): MenuEntry[] {
  const { t } = useTranslation('support')
  const people = useWorkspacePeople()
  return [
    ...people.map(({ id, name, url, keywords }) => ({
      label: name,
      keywords,
      mark: <Avatar name={name} url={url} size={20} />,
      checked: id === chosen || undefined,
      onSelect: () => onChoose(id),
    })),
    { label: t('nobody', 'Nobody'), icon: UserX, onSelect: () => onChoose(null) },
  ]
}

/** Who answers, changed right in the list. */
export function AssigneeCell({ ticket }: { ticket: { id: string; subject: string; assigned_to: string | null } }) {
  const { t } = useTranslation('support')
  const { canEdit } = useTicketRights()
  const { change } = useSupportTicketMutations()
  const entries = useAssigneeEntries(
    (assigned_to) => change.mutate({ changes: [{ id: ticket.id, assigned_to }] }),
    ticket.assigned_to,
  )
  if (!canEdit) return ticket.assigned_to && <Person id={ticket.assigned_to} isFaceOnly />
  const label = t('assignNamed', 'Assign {{subject}}', { subject: ticket.subject })
  return (
    <DropdownMenu
      align="end"
      entries={entries}
      trigger={
        ticket.assigned_to ? (
          <button type="button" aria-label={label} className="flex size-7 items-center justify-center rounded-full">
            <Person id={ticket.assigned_to} isFaceOnly />
          </button>
        ) : (
          <IconButton icon={UserPlus} size="sm" label={label} />
        )
      }
    />
  )
}
