import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { RotateCw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { deleteRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { TagInput } from '~/shared/ui/TagInput'
import {
  invitationNews,
  invitationsKey,
  invitePeople,
  portalInvitationsQuery,
  tellNotInvited,
  type InvitationTable,
} from './invitations'

type Props = { table: InvitationTable; portalId: string; help: string }

/** Invites people by mail, and shows who was invited by a link of their own. */
export function InvitedPeople({ table, portalId, help }: Props) {
  const { t } = useTranslation('portals')
  const queryClient = useQueryClient()
  const [emails, setEmails] = useState<string[]>([])
  const query = useQuery(portalInvitationsQuery(table, portalId))
  const refresh = () => queryClient.invalidateQueries({ queryKey: invitationsKey(portalId) })
  const invite = useMutation({
    mutationFn: (addresses: string[]) => invitePeople(portalId, addresses),
    onSuccess: (refused, addresses) => {
      // What was refused stays to be mended.
      setEmails(refused.map(({ email }) => email).filter((email) => emails.includes(email)))
      if (refused.length === 0) {
        const title = t('people.invited', '{{count}} invited', { count: addresses.length })
        return showToast({ id: invitationNews, title })
      }
      return tellNotInvited(refused)
    },
    onSettled: refresh,
  })
  const remove = useMutation({
    mutationFn: (invitationId: string) => deleteRow(table, invitationId),
    onSettled: refresh,
    meta: { failureTitle: t('people.notRemoved', 'The invitation could not be withdrawn') },
  })
  return (
    <>
      <form
        className="grid gap-3"
        onSubmit={(event) => {
          event.preventDefault()
          if (emails.length > 0) invite.mutate(emails)
        }}
      >
        <TagInput
          label={t('portal.invite', 'Invite people')}
          help={help}
          placeholder={t('portal.emails', 'Email addresses')}
          value={emails}
          onChange={setEmails}
        />
        <Button type="submit" loading={invite.isPending}>
          {t('people.send', 'Send invitations')}
        </Button>
      </form>
      <h3 className="mt-6 text-sm font-semibold">{t('people.list', 'Invited')}</h3>
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('people.failed', 'The invitations could not be loaded')}
        empty={<p className="py-2 text-sm text-muted-foreground">{t('people.none', 'Nobody yet')}</p>}
      >
        {(invitations) => (
          <ul className="divide-y">
            {invitations.map(({ id: invitationId, email, sent_at, opened_at }) => (
              <li key={invitationId} className="flex min-h-12 items-center gap-2">
                <span className="min-w-0 flex-1">
                  <span className="block truncate-name text-sm font-medium">{email}</span>
                  <span className="block text-xs text-muted-foreground">
                    {opened_at ? t('people.opened', 'Opened') : t('people.sent', 'Invitation sent')}{' '}
                    <Moment value={opened_at ?? sent_at ?? ''} />
                  </span>
                </span>
                <MoreMenu
                  size="sm"
                  name={email}
                  entries={[
                    {
                      label: t('people.again', 'Send again'),
                      icon: RotateCw,
                      onSelect: () => invite.mutate([email]),
                    },
                    {
                      label: t('people.takeBack', 'Take back'),
                      icon: Trash2,
                      danger: true,
                      onSelect: () => remove.mutate(invitationId),
                    },
                  ]}
                />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </>
  )
}
