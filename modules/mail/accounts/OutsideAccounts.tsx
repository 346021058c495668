import { useQueryClient } from '@tanstack/react-query'
import { RotateCw, Unplug } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useConnection } from '~/shared/connections/useConnection'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { timeSince } from '~/shared/ui/times'
import type { Tone } from '~/shared/ui/tones'
import { useNow } from '~/shared/ui/useNow'
import type { MailAccount } from './accountsData'
import { ConnectChoices } from './ConnectChoices'
import { isSendOnly, type MailProvider } from './outsideAccounts'
import { useConnectMailAccount } from './useConnectMailAccount'
import { useMailAccounts } from './useMailAccounts'
import { useSyncMailAccount } from './useSyncMailAccount'

/** The accounts that the person has elsewhere: how they stand, and what can be done about it. */
export function OutsideAccounts() {
  const { t } = useTranslation('comms')
  const accounts = useMailAccounts()
  return (
    <section className="mt-8 border-t pt-8">
      <h2 className="heading text-lg">{t('connectAccount.title', 'Outside accounts')}</h2>
      <p className="mt-1 mb-4 text-sm text-muted-foreground">
        {t(
          'connectAccount.text',
          'Read and write here with an address that you have elsewhere. Only you see its email.',
        )}
      </p>
      <QueryView
        query={accounts}
        size="panel"
        errorTitle={t('connectAccount.notLoaded', 'Your outside accounts could not be loaded')}
      >
        {(all) => (
          <>
            {all.length > 0 && (
              <ul className="mb-4 grid gap-3">
                {all.map((account) => (
                  <AccountRow key={account.id} account={account} />
                ))}
              </ul>
            )}
            <ConnectChoices connected={all.map(({ provider }) => provider)} />
          </>
        )}
      </QueryView>
    </section>
  )
}

function AccountRow({ account }: { account: MailAccount }) {
  const { t, i18n } = useTranslation('comms')
  const queryClient = useQueryClient()
  const now = useNow()
  const { email_address: address, provider, sync_status: status, last_synced_at: at, unread_mails: unread } = account
  const service: MailProvider = isSendOnly(provider) ? 'google-mail' : 'microsoft-mail'
  const { connect, connecting } = useConnectMailAccount()
  const { disconnect } = useConnection(service)
  const sync = useSyncMailAccount()
  const states: Record<string, [tone: Tone, words: string]> = {
    waiting: ['neutral', t('connectAccount.waiting', 'Begins in a moment')],
    syncing: ['blue', t('connectAccount.syncing', 'Email is coming in')],
    synced: ['green', t('connectAccount.synced', 'Up to date')],
    failed: ['red', t('connectAccount.notReached', 'Could not be reached')],
    expired: ['orange', t('connectAccount.expired', 'Needs a new sign-in')],
    send_only: ['green', t('connectAccount.sendOnly', 'Only sends')],
  }
  const [tone, words] = states[status] ?? ['neutral' as const, status]
  async function end() {
    const isMeant = await askToConfirm({
      title: t('connectAccount.endTitle', 'Disconnect {{address}}?', { address }),
      text: t(
        'connectAccount.endText',
        'No more email comes in from there. What is here already stays, and is back once you connect it again.',
      ),
      action: t('connectAccount.end', 'Disconnect'),
    })
    if (!isMeant) return
    const { isWithdrawn, withdrawPlace } = await disconnect.mutateAsync()
    await Promise.all(
      ['mail-accounts', 'mail-mailboxes', 'mail-storage'].map((name) =>
        queryClient.invalidateQueries({ queryKey: [name] }),
      ),
    )
    if (!isWithdrawn && withdrawPlace) {
      showToast({
        title: t('connectAccount.withdraw', 'Disconnected here'),
        text: t('connectAccount.withdrawText', 'You can take the access back at {{place}}, too.', {
          place: withdrawPlace,
        }),
      })
    }
  }
  return (
    <li className="flex items-start gap-3 rounded-lg border bg-card p-4">
      <div className="min-w-0 flex-1">
        <h3 className="flex flex-wrap items-center gap-2 text-sm font-semibold">
          <span className="wrap-anywhere">{address}</span>
          <StatusBadge status={status} label={words} variant={tone} />
        </h3>
        <p className="mt-0.5 text-xs text-muted-foreground">
          {status === 'send_only'
            ? t('connectAccount.gmailText', 'What others write to this address stays at Google')
            : at
              ? t('connectAccount.lastSync', 'Last synchronized {{time}}', { time: timeSince(at, now, i18n.language) })
              : t('connectAccount.never', 'Not synchronized yet')}
          {unread > 0 &&
            ` · ${t('connectAccount.unread', {
              count: unread,
              defaultValue_one: '1 email could not be read there',
              defaultValue_other: '{{count}} emails could not be read there',
            })}`}
        </p>
        {status === 'expired' && (
          <div className="mt-2">
            <Button size="sm" loading={connecting} onClick={() => connect(service)}>
              {t('connectAccount.again', 'Connect again')}
            </Button>
          </div>
        )}
      </div>
      {status !== 'send_only' && status !== 'expired' && (
        <IconButton
          size="sm"
          icon={RotateCw}
          label={t('connectAccount.sync', 'Synchronize {{address}}', { address })}
          loading={sync.isPending}
          onClick={() => sync.mutate(account)}
        />
      )}
      <IconButton
        size="sm"
        icon={Unplug}
        label={t('connectAccount.endLabel', 'Disconnect {{address}}', { address })}
        loading={disconnect.isPending}
        onClick={() => void end()}
      />
    </li>
  )
}
