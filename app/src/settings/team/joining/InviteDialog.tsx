/*
 * Invites one or more people with a single role from a small dialog. The form holds the addresses,
 * the unfinished text, the role and the groups; sending checks them, builds one person per address
 * and passes everything to the invite mutation. The dialog closes itself only when nobody was kept
 * back. Rate limits disable the button and show their reason, and a link leads to the settings for
 * larger jobs.
 */
import { Link } from 'react-router'
import { RoleAccess } from '~/app/src/settings/team/roles/RoleAccess'
import { useDefaultRole } from '~/app/src/settings/team/roles/useDefaultRole'
import { useRoleChoices } from '~/app/src/settings/team/roles/useRoleChoices'
import { useRoleHelp } from '~/app/src/settings/team/roles/useRoleHelp'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { roleColumns } from '~/packages/core/rights/heldRole'
import { needsGroups } from '~/packages/core/rights/roles'
import type { NewRecordProps } from '~/shared/nav/feature'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { AddressField } from './AddressField'
import { InviteGroups } from './InviteGroups'
import { useInvitations } from './useInvitations'
import { useInviteRateLimits } from './useInviteRateLimits'

/**
 * A choice in the role list is one string, which roleColumns splits into the columns that are
 * stored. Whether groups are needed depends on the role column alone.
 */
const asksForGroups = (role: string) => needsGroups(roleColumns(role).role)

/** Invites a few people from any page. Notes and files have room in the settings, and groups that nobody has to choose. */
export function InviteDialog({ email, onClose }: Pick<NewRecordProps, 'onClose'> & { email?: string }) {
  const { t } = useTranslation('ui-settings')
  const { invite } = useInvitations()
  const { allowed, reason } = useInviteRateLimits().canInvite()
  const defaultRole = useDefaultRole()
  // The role starts undefined and falls back to the default here and again below, so a default
  // that arrives late still applies until somebody chooses. Unfinished text is reported before a
  // missing address: with two addresses listed and "anna" still in the box, sending stops at
  // "anna". A rule that yields false has no complaint.
  const { values, change, field, check } = useForm(
    { emails: email ? [email] : [], text: '', role: undefined as string | undefined, groupIds: [] as string[] },
    ({ emails, text, role = defaultRole, groupIds }) => ({
      emails: text.trim()
        ? t('team.invite.incomplete', '{{email}} is not a complete address', { email: text.trim() })
        : emails.length === 0 && t('team.invite.missing', 'Enter at least one address'),
      groupIds:
        asksForGroups(role) &&
        groupIds.length === 0 &&
        t('team.invite.needsGroups', 'This role holds within groups. Choose at least one'),
    }),
  )
  const { emails, text, role = defaultRole, groupIds } = values
  const send = () => {
    // Enter in the address field calls this too, past the disabled button, so the limit has to be
    // tested here as well. The check comes first, so mistakes are found even while the limit
    // holds.
    if (!check() || !allowed) return
    // Everybody gets the same role. Three addresses make three people with equal role columns.
    const people = emails.map((email) => ({ email, ...roleColumns(role) }))
    // Groups picked for an earlier role stay in the form but are sent only if the present role
    // needs them. Otherwise the spread of false adds nothing and group_ids is absent.
    invite.mutate(
      { people, ...(asksForGroups(role) && { group_ids: groupIds }) },
      { onSuccess: ({ kept }) => kept.length === 0 && onClose() },
    )
  }
  return (
    <Dialog
      size="sm"
      title={t('team.invitePeople', 'Invite people')}
      onClose={onClose}
      action={{
        label: t('team.invite.sendShort', 'Send'),
        onClick: send,
        loading: invite.isPending,
        disabled: !allowed,
      }}
    >
      <div className="grid grid-cols-1 gap-4">
        <AddressField
          label={t('team.invite.emails', 'Email addresses')}
          emails={emails}
          onEmails={(next) => change({ emails: next })}
          text={text}
          onText={(next) => change({ text: next })}
          onSubmit={send}
          problem={field('emails').problem}
        />
        <Select
          label={t('team.invite.role', 'Role')}
          options={useRoleChoices()}
          value={role}
          help={useRoleHelp(role)}
          onChange={(next) => change({ role: next })}
        />
        <RoleAccess role={role} />
        {asksForGroups(role) && <InviteGroups {...field('groupIds')} required />}
        {!allowed && (
          <p role="alert" className="rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
            {reason}
          </p>
        )}
        <Link
          to="/settings/team?tab=invitations"
          onClick={onClose}
          className="justify-self-start text-sm text-muted-foreground underline"
        >
          {t('team.invite.manyAtOnce', 'Many people, or a file')}
        </Link>
      </div>
    </Dialog>
  )
}
