import { useQuery, useQueryClient } from '@tanstack/react-query'
import { MailPlus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { MailboxCard } from './MailboxCard'
import { mailboxStorageQuery } from './mailboxesData'

const NewMailboxDialog = promptPart(() => import('./NewMailboxDialog').then((file) => file.NewMailboxDialog))
const VoiceSettings = promptPart(() =>
  import('~/modules/mail/writing/voice/VoiceSettings').then((file) => file.VoiceSettings),
)
const MailRules = promptPart(() => import('~/modules/mail/rules/MailRules').then((file) => file.MailRules))
const AutoReplySettings = promptPart(() =>
  import('~/modules/mail/away/AutoReplySettings').then((file) => file.AutoReplySettings),
)
const OutsideAccounts = promptPart(() =>
  import('~/modules/mail/accounts/OutsideAccounts').then((file) => file.OutsideAccounts),
)
const SendingDomains = promptPart(() =>
  import('~/modules/mail/services/SendingDomains').then((file) => file.SendingDomains),
)
const SpamSettings = promptPart(() => import('~/modules/mail/services/SpamSettings').then((file) => file.SpamSettings))

/** The mailboxes, and what each of them stores. */
export function MailSettings() {
  const { t } = useTranslation('comms')
  const { isAdmin } = useCurrentWorkspace()
  const userId = useUserId()
  const mailboxes = useQuery(mailboxStorageQuery(useWorkspaceId()))
  const queryClient = useQueryClient()
  const [isMaking, setMaking] = useState(false)
  return (
    <div className="min-h-0 flex-1 overflow-y-auto">
      <div className="mx-auto max-w-form px-4 py-8 md:px-6">
        <VoiceSettings />
        <div className="mt-8 mb-4 flex items-center justify-between gap-4 border-t pt-8">
          <h2 className="heading text-lg">{t('mailboxes', 'Mailboxes')}</h2>
          <Button icon={MailPlus} onClick={() => setMaking(true)}>
            {t('newMailbox', 'New Mailbox')}
          </Button>
        </div>
        <QueryView
          query={mailboxes}
          size="panel"
          errorTitle={t('mailboxesFailed', 'Your mailboxes could not be loaded')}
          empty={<EmptyState size="panel" icon={MailPlus} title={t('noMailbox', 'No mailbox yet')} />}
        >
          {(all) => (
            <ul className="grid gap-3">
              {all
                .toSorted((a, b) => Number(b.user_id === userId) - Number(a.user_id === userId))
                .map((mailbox) => (
                  <MailboxCard
                    key={mailbox.id}
                    mailbox={mailbox}
                    onDeleted={() =>
                      Promise.all(
                        ['mail-storage', 'mail-mailboxes'].map((name) =>
                          queryClient.invalidateQueries({ queryKey: [name] }),
                        ),
                      )
                    }
                  />
                ))}
            </ul>
          )}
        </QueryView>
        <AutoReplySettings />
        <OutsideAccounts />
        <SendingDomains />
        <MailRules />
        {isAdmin && (
          <div className="mt-8 border-t pt-8">
            <SpamSettings />
          </div>
        )}
      </div>
      {isMaking && <NewMailboxDialog onClose={() => setMaking(false)} />}
    </div>
  )
}
