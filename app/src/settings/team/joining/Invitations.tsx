/*
 * Puts the form for new invitations beside the list of those still open. The list comes from
 * useInvitations, which also supplies the mutations for sending and cancelling. Each row only
 * reports clicks; this component turns them into mutations, so sending again takes the same path
 * as a first invitation. Cancelling a single invitation happens at once, while cancelling all of
 * them asks first.
 */
import { Mail } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { HeldRole } from '~/app/src/settings/team/roles/HeldRole'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { useNow } from '~/shared/ui/useNow'
import type { PendingInvitation } from './invitationsData'
import { InviteForm } from './InviteForm'
import { useInvitations } from './useInvitations'

/** Invites people by mail, and shows who has not come yet. */
export function Invitations() {
  const { t } = useTranslation('ui-settings')
  const { invitations, invite, cancel, cancelAll } = useInvitations()
  // Shared by all rows: while one invitation is being sent again or cancelled, the buttons of the
  // others are disabled as well, so two such changes can't be started side by side from the list.
  const isBusy = invite.isPending || cancel.isPending
  // Works on the rows shown when the button was pressed. An invitation that arrives while the
  // question is open isn't among them and stays.
  const confirmAll = async (all: PendingInvitation[]) => {
    const isSure = await askToConfirm({
      title: t('team.invite.cancelAllTitle', 'Cancel all open invitations?'),
      text: t('team.invite.cancelAllText', 'Their links stop working. You can invite the same people again.'),
      action: t('team.invite.cancelAll', 'Cancel all'),
    })
    // Goes out as one mutation with the whole list of ids, not as one call for each row.
    if (isSure) cancelAll.mutate(all.map(({ id }) => id))
  }
  return (
    <div className="grid grid-cols-1 max-w-page gap-x-12 gap-y-10 lg:grid-cols-[minmax(0,30rem)_minmax(0,1fr)]">
      <div>
        <InviteForm />
      </div>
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
          <section>
            <div className="flex h-8 items-center border-b pb-2">
              <h2 className="flex-1 text-sm font-semibold">{t('team.invite.open', 'Open invitations')}</h2>
              {rows.length > 1 && (
                <Button size="sm" variant="ghost" disabled={isBusy} loading={false} onClick={() => confirmAll(rows)}>
                  {t('team.invite.cancelAll', 'Cancel all')}
                </Button>
              )}
            </div>
            <ul>
              {rows.map((invitation) => (
                <InvitationRow
                  key={invitation.id}
                  invitation={invitation}
                  isBusy={isBusy}
                  onAgain={() => {
                    // Groups, note and picture belong to the sending and not to the person, so
                    // they are taken off the row and passed beside the people. What remains still
                    // carries the address, the name and the role, so the repeat offers the same as
                    // before.
                    const { group_ids, message, banner_url, ...person } = invitation
                    invite.mutate({ people: [person], group_ids, message, banner_url })
                  }}
                  onCancel={() => cancel.mutate(invitation.id)}
                />
              ))}
            </ul>
          </section>
        )}
      </QueryView>
    </div>
  )
}

/**
 * The row gets its actions from outside and holds no mutation, so the list alone decides what is
 * blocked and when.
 */
type RowProps = { invitation: PendingInvitation; isBusy: boolean; onAgain: () => void; onCancel: () => void }

function InvitationRow({ invitation, isBusy, onAgain, onCancel }: RowProps) {
  const { t, i18n } = useTranslation('ui-settings')
  const now = useNow()
  const { email, name, expires_at } = invitation
  // Follows the language of the interface, not that of the browser. The year is left out.
  const day = new Intl.DateTimeFormat(i18n.language, { day: 'numeric', month: 'long' })
  // An invitation may have no end. Then neither "open until" nor "expired" is shown, and the row
  // never turns red.
  const end = expires_at ? new Date(expires_at) : undefined
  // The end itself already counts as over: an invitation that ends at noon is expired at noon
  // sharp. An expired one stays in the list and can still be sent again or cancelled.
  const isOver = end !== undefined && end <= now
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-2 border-b py-3">
      <div className="min-w-0 flex-1 basis-52 text-sm">
        <p className="font-medium wrap-anywhere">{email}</p>
        <p className="flex flex-wrap items-center gap-x-2 text-xs text-muted-foreground">
          {name && <span>{name}</span>}
          <HeldRole held={invitation} />
          {end && (
            <span className={isOver ? 'text-red-text' : undefined}>
              {isOver
                ? t('team.invite.expired', 'expired on {{day}}', { day: day.format(end) })
                : t('team.invite.openUntil', 'open until {{day}}', { day: day.format(end) })}
            </span>
          )}
        </p>
      </div>
      <span className="ms-auto flex gap-2">
        <Button
          size="sm"
          variant="ghost"
          disabled={isBusy}
          aria-label={t('team.invite.cancelNamed', 'Cancel the invitation of {{email}}', { email })}
          onClick={onCancel}
        >
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button size="sm" disabled={isBusy} onClick={onAgain}>
          {t('team.invite.again', 'Send again')}
        </Button>
      </span>
    </li>
  )
}
