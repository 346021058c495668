/*
 * Lists the people named for one mailbox, with controls for administrators and plain role labels
 * for everybody else. Changes go through the mutations of useSharedMailboxMembers, which refetch
 * the list, so no copy of it is held here. An empty list has a meaning of its own, the whole team,
 * and so removing the last person is treated differently from other removals.
 */
import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { Person } from '~/shared/people/Person'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { IconButton } from '~/shared/ui/IconButton'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { useSharedMailboxMembers, type MailboxRole } from './useSharedMailboxMembers'

/** Who shares a mailbox of the team, and who of them answers. Administrators decide. */
export function MailboxMembers({ mailboxId, address }: { mailboxId: string; address: string }) {
  const { t } = useTranslation('comms')
  const { isAdmin } = useCurrentWorkspace()
  const people = useWorkspacePeople()
  // Both the role menu and the person picker use save. The menu passes a role; the picker passes
  // only the user id, so a person who is added starts with the hook's default, 'writer'.
  const { members, save, remove } = useSharedMailboxMembers(mailboxId)
  // Undefined means that the rows are not there yet. Going on with an empty list instead would
  // tell the reader that the whole team shares the mailbox before that is known.
  if (!members) return null
  const roles: { value: MailboxRole; label: string }[] = [
    { value: 'writer', label: t('together.writer', 'Reads and answers') },
    { value: 'reader', label: t('together.reader', 'Only reads') },
  ]
  // Serves the labels of the controls only. An id that is not among the workspace people gives an
  // empty name.
  const nameOf = (id: string) => people.find((person) => person.id === id)?.name ?? ''
  // Removing the last named person widens access instead of narrowing it, so that case asks first.
  // With two members isLast is false and the question is skipped; with one, the removal waits for
  // the answer.
  const leave = async (userId: string) => {
    const isLast = members.length === 1
    const isMeant =
      !isLast ||
      (await askToConfirm({
        title: t('together.openTitle', 'Open {{address}} to everyone?', { address }),
        text: t('together.openText', 'Nobody is named any more, so the whole team reads and answers its email.'),
        action: t('together.open', 'Open to everyone'),
      }))
    // A declined question leaves isMeant falsy, and the row stays as it is.
    if (isMeant) remove.mutate(userId)
  }
  return (
    <section aria-label={t('together.shared', 'Shared with')} className="mt-4 border-t pt-3">
      <h4 className="text-sm font-medium">{t('together.shared', 'Shared with')}</h4>
      {members.length === 0 && (
        <p className="mt-1 text-sm text-muted-foreground">
          {t('together.everyone', 'The whole team reads and answers this email. Once you name people, only they do.')}
        </p>
      )}
      <ul className="mt-1">
        {members.map(({ user_id, role }) => (
          <li key={user_id} className="flex min-h-10 items-center gap-2 text-sm">
            <span className="min-w-0 flex-1">
              <Person id={user_id} size={24} />
            </span>
            {isAdmin ? (
              <>
                <DropdownSelect
                  label={t('together.may', 'What {{name}} may do', { name: nameOf(user_id) })}
                  options={roles}
                  value={role as MailboxRole}
                  onChange={(next) => save.mutate({ userId: user_id, role: next })}
                />
                <IconButton
                  icon={X}
                  size="sm"
                  label={t('together.remove', 'Remove {{name}}', { name: nameOf(user_id) })}
                  onClick={() => void leave(user_id)}
                />
              </>
            ) : (
              <span className="text-xs text-muted-foreground">{roles.find(({ value }) => value === role)?.label}</span>
            )}
          </li>
        ))}
      </ul>
      {isAdmin && (
        <div className="mt-2 max-w-72">
          <PersonPicker
            label={t('together.addPerson', 'Add person')}
            people={people.filter(({ id }) => !members.some(({ user_id }) => user_id === id))}
            value={null}
            onChange={(id) => id && save.mutate({ userId: id })}
          />
        </div>
      )}
    </section>
  )
}
