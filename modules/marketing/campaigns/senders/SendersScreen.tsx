/*
 * Lists the further addresses from which campaigns can come and lets those who may send add,
 * change or remove them. One piece of state decides whether the dialog is open and for which
 * address. The dialog and the rows write for themselves and then mark the list as out of date, so
 * this screen never edits the loaded list.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { AtSign, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useMarketingRights } from '~/modules/marketing/services/useMarketingRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { deleteRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SenderDialog } from './SenderDialog'
import { senderAddressesQuery, type SenderAddress } from './sendersData'

/** In whose name campaigns are sent, beside the mailboxes of the workspace. */
export function SendersScreen() {
  const { t } = useTranslation('marketing')
  // Two separate rights are at work: this one governs the addresses, while the link for verifying
  // a domain is for admins.
  const { canSend } = useMarketingRights()
  const { isAdmin } = useCurrentWorkspace()
  const senders = useQuery(senderAddressesQuery(useWorkspaceId()))
  // Holds 'new' for an address to be added, a row for one to be changed, and undefined while the
  // dialog is closed. Closing takes the dialog away altogether, so the next one starts with fresh
  // fields and, for a new address, a fresh id.
  const [edited, setEdited] = useState<SenderAddress | 'new'>()
  // Is false without the right to send, and then the head of the page has no button.
  const add = canSend && (
    <Button variant="primary" icon={Plus} onClick={() => setEdited('new')}>
      {t('senders.add', 'Add address')}
    </Button>
  )
  return (
    <Page title={t('nav:senders', 'Sender addresses')} width="form" actions={add}>
      <p className="mb-4 text-sm text-muted-foreground">
        {t('senders.text', 'Campaigns can come from your mailboxes, and from these addresses at your own domains.')}{' '}
        {isAdmin && (
          <Link to="/settings/departments?tab=domains" className="text-primary-text underline underline-offset-2">
            {t('senders.domains', 'Verify a domain')}
          </Link>
        )}
      </p>
      <QueryView
        query={senders}
        errorTitle={t('senders.failed', 'The addresses could not be loaded')}
        empty={
          <EmptyState
            icon={AtSign}
            size="panel"
            title={t('senders.none', 'No further addresses yet')}
            text={t('senders.noneText', 'Add one such as news@company.example')}
          />
        }
      >
        {(all) => (
          <ul className="rounded-lg border bg-card">
            {all.map((sender) => (
              <SenderRow key={sender.id} sender={sender} onEdit={canSend ? () => setEdited(sender) : undefined} />
            ))}
          </ul>
        )}
      </QueryView>
      {edited && <SenderDialog sender={edited === 'new' ? undefined : edited} onClose={() => setEdited(undefined)} />}
    </Page>
  )
}

/**
 * One address with its menu. Without onEdit the whole menu is missing, so removing depends on the
 * same right as changing.
 */
function SenderRow({ sender, onEdit }: { sender: SenderAddress; onEdit?: () => void }) {
  const { t } = useTranslation('marketing')
  const queryClient = useQueryClient()
  const { id, email, name, reply_to } = sender
  // Runs as soon as the entry in the menu is chosen, with no question in between. The menu shows
  // that it is loading until the list has been read again.
  const remove = useMutation({
    mutationFn: () => deleteRow('hub_sender_addresses', id),
    // Also after a failure, not only after success: the address may be gone although the answer
    // was lost, and the list should show what is really stored.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['campaign-senders'] }),
    meta: { failureTitle: t('senders.notRemoved', 'The address could not be removed') },
  })
  // Either part can be missing, and the empty ones are filtered out before joining. With a name
  // and no answer address the line is just the name, without a dot after it.
  const notes = [name, reply_to && t('senders.answers', 'Replies go to {{address}}', { address: reply_to })]
  return (
    <li className="flex min-h-12 items-center gap-3 border-b py-2 ps-4 pe-2 text-sm last:border-0">
      <span className="min-w-0 flex-1">
        <span className="block font-medium wrap-anywhere">{email}</span>
        <span className="block text-xs wrap-anywhere text-muted-foreground">{notes.filter(Boolean).join(' · ')}</span>
      </span>
      {onEdit && (
        <MoreMenu
          name={email}
          size="sm"
          loading={remove.isPending}
          entries={[
            { label: t('senders.change', 'Change address'), icon: Pencil, onSelect: onEdit },
            { label: t('senders.remove', 'Remove'), icon: Trash2, danger: true, onSelect: () => remove.mutate() },
          ]}
        />
      )}
    </li>
  )
}
