import { Mail } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { normalizeRole, roleLabels, type WorkspaceRole } from '~/packages/core/rights/roles'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { TagInput } from '~/shared/ui/TagInput'
import { useNow } from '~/shared/ui/useNow'
import { isInvitable, type PendingInvitation } from './invitationsData'
import { offeredRoles } from '~/app/src/settings/team/roles/offeredRoles'
import { useInvitations } from './useInvitations'

/** Invites people by mail, and shows who has not come yet. */
export function Invitations() {
  const { t } = useTranslation('ui-settings')
  const { invitations, invite, withdraw } = useInvitations()
  const [emails, setEmails] = useState<string[]>([])
  const [role, setRole] = useState<WorkspaceRole>('editor')
  const [isTried, setTried] = useState(false)
  const wrong = emails.filter((email) => !isInvitable(email))
  const problem =
    emails.length === 0
      ? t('team.invite.missing', 'Enter at least one address')
      : wrong.length > 0
        ? t('team.invite.incomplete', '{{email}} is not a complete address', { email: wrong[0] })
        : undefined

  const send = () => {
    setTried(true)
    if (problem) return
    invite.mutate(
      { emails, role },
      {
        onSuccess: () => {
          setEmails([])
          setTried(false)
        },
      },
    )
  }
  return (
    <>
      <form
        action={send}
        className="mb-8 grid items-start gap-4 rounded-lg border bg-card p-4 sm:grid-cols-[1fr_11rem]"
      >
        <TagInput
          label={t('team.invite.emails', 'Email addresses')}
          help={t('team.invite.help', 'Press Enter or a comma after each address')}
          value={emails}
          onChange={setEmails}
          problem={isTried || wrong.length > 0 ? problem : undefined}
        />
        <Select
          label={t('team.invite.role', 'Role')}
          options={offeredRoles.map((value) => ({ value, label: t(roleLabels[value].key, roleLabels[value].english) }))}
          value={role}
          onChange={setRole}
        />
        <div>
          <Button type="submit" variant="primary" loading={invite.isPending}>
            {t('team.invite.send', 'Send invitation')}
          </Button>
        </div>
      </form>
      <QueryView
        query={invitations}
        size="panel"
        errorTitle={t('team.invite.unread', 'Invitations could not be loaded')}
        empty={
          <EmptyState
            icon={Mail}
            size="panel"
            title={t('team.invite.none', 'No open invitations')}
            text={t('team.invite.noneText', 'Invitations that are still open appear here')}
          />
        }
      >
        {(rows) => (
          <ul>
            {rows.map((invitation) => (
              <InvitationRow
                key={invitation.id}
                invitation={invitation}
                isBusy={invite.isPending || withdraw.isPending}
                onAgain={() =>
                  invite.mutate({ emails: [invitation.email], role: normalizeRole(invitation.role) ?? 'viewer' })
                }
                onWithdraw={() => withdraw.mutate(invitation.id)}
              />
            ))}
          </ul>
        )}
      </QueryView>
    </>
  )
}

type RowProps = { invitation: PendingInvitation; isBusy: boolean; onAgain: () => void; onWithdraw: () => void }

function InvitationRow({ invitation: { email, role, expires_at }, isBusy, onAgain, onWithdraw }: RowProps) {
  const { t, i18n } = useTranslation('ui-settings')
  const now = useNow()
  const day = new Intl.DateTimeFormat(i18n.language, { day: 'numeric', month: 'long' })
  const label = roleLabels[normalizeRole(role) ?? 'viewer']
  const end = expires_at ? new Date(expires_at) : undefined
  const isOver = end !== undefined && end <= now
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-2 border-b py-3">
      <span className="min-w-0 flex-1 basis-52 text-sm">
        <span className="block font-medium wrap-anywhere">{email}</span>
        <span className={isOver ? 'block text-xs text-red-text' : 'block text-xs text-muted-foreground'}>
          {t(label.key, label.english)}
          {end &&
            ` · ${
              isOver
                ? t('team.invite.expired', 'expired on {{day}}', { day: day.format(end) })
                : t('team.invite.openUntil', 'open until {{day}}', { day: day.format(end) })
            }`}
        </span>
      </span>
      <span className="ms-auto flex gap-2">
        <Button size="sm" variant="ghost" disabled={isBusy} onClick={onWithdraw}>
          {t('team.invite.withdraw', 'Withdraw')}
        </Button>
        <Button size="sm" disabled={isBusy} onClick={onAgain}>
          {t('team.invite.again', 'Send again')}
        </Button>
      </span>
    </li>
  )
}
