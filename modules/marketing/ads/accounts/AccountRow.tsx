/*
 * Draws one connected account and lets those with the permission sync, diagnose, choose or
 * disconnect it. Health, token status and the stored problem are derived from the account record,
 * but a network that isn't set up overrides them all with a neutral note. The actions are
 * mutations which refresh the cached accounts when they settle, so the row changes through new
 * data and not by its own state. Disconnecting first reads which ads are running, then asks, then
 * calls the network's function.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import {
  CircleAlert,
  CircleCheck,
  Clock,
  LoaderCircle,
  RefreshCw,
  Stethoscope,
  TriangleAlert,
  Unplug,
} from 'lucide-react'
import { useState } from 'react'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { useConnection } from '~/shared/connections/useConnection'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tag } from '~/shared/ui/Tag'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { showToast } from '~/shared/ui/showToast'
import { adHealthOf, adTokenStatus } from '~/modules/marketing/ads/ads'
import { runningAdsQuery, type AdAccount } from '~/modules/marketing/ads/adsData'
import { useAdRefresh } from '~/modules/marketing/ads/useAdChanges'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { DiagnosisDialog } from './DiagnosisDialog'
import { useAccountsRefresh, useSyncAdAccount } from './useSyncAdAccounts'
import { useTokenWords } from './useTokenWords'
import { MarkedText } from '~/shared/ui/MarkedText'

type Props = { account: AdAccount; platform: AdPlatform }

/** One account of a network: how it is, how long its sign-in holds, and when it was last read. */
export function AccountRow({ account, platform }: Props) {
  const { t } = useTranslation('ads')
  const { isAdEditor, canManageConnections } = useAdPermissions()
  // Belongs to this row alone. While it is pending the badge shows syncing, whatever the record
  // says.
  const sync = useSyncAdAccount(platform)
  const disconnect = useDisconnectAdAccount(platform)
  const tokenWords = useTokenWords()
  // Wins over the record: the badge becomes neutral, the token text is replaced and loses its red,
  // the stored problem is hidden and the sync button is gone. The menu stays, so such an account
  // can still be disconnected.
  const isOff = useConnection(`${platform}-ads`, 'workspace').state === 'not set up'
  const choose = useChooseAccount()
  const [isDiagnosing, setDiagnosing] = useState(false)
  // An account without a name goes by its id at the network, in the row, in its aria-label and in
  // its menu.
  const name = account.account_name ?? account.account_id
  const problem = useStoredRefusal(account.sync_problem)
  // Expired and warning are both drawn in red. The words for the token come from the same object,
  // so colour and text agree.
  const token = adTokenStatus(account, platform)
  // Diagnosis exists for these two networks. The dialog below tests the platform again, which
  // narrows its type to the two at that place.
  const canDiagnose = isAdEditor && (platform === 'linkedin' || platform === 'tiktok')
  return (
    <li aria-label={name} className="flex flex-wrap items-center gap-x-3 gap-y-2 py-3">
      <div className="min-w-0 flex-1 basis-60">
        <p className="flex flex-wrap items-center gap-2 text-sm font-medium">
          <span className="truncate">{name}</span>
          {isOff ? (
            <StatusBadge status="not_read" variant="neutral" label={t('health.notRead', 'Not read')} />
          ) : (
            <Health account={account} isSyncing={sync.isPending} />
          )}
          {account.is_default && <Tag>{t('usualAccount', 'For new ads')}</Tag>}
        </p>
        <p className="mt-0.5 text-xs text-muted-foreground">
          <span className="tnum">{account.account_id}</span> · {account.currency} ·{' '}
          <span
            className={
              !isOff && (token.status === 'expired' || token.status === 'warning') ? 'text-red-text' : undefined
            }
          >
            {isOff ? t('notReadText', 'The network isn’t set up here, so this account isn’t read') : tokenWords(token)}
          </span>
          {account.last_synced_at && (
            <>
              {' · '}
              <MarkedText
                text={t('lastSynced', 'Synced {{when}}')}
                values={{ when: <Moment value={account.last_synced_at} /> }}
              />
            </>
          )}
        </p>
        {!isOff && problem && <p className="mt-0.5 text-xs text-red-text">{problem}</p>}
      </div>
      <span className="flex items-center gap-1">
        {isAdEditor && !isOff && (
          <Button
            size="sm"
            icon={RefreshCw}
            loading={sync.isPending}
            onClick={() => sync.mutateAsync({ accountId: account.account_id }).catch(() => undefined)}
          >
            {t('sync', 'Sync')}
          </Button>
        )}
        {(canDiagnose || canManageConnections) && (
          <MoreMenu
            name={name}
            loading={disconnect.isPending}
            entries={[
              canDiagnose && {
                label: t('diagnose', 'Run diagnosis'),
                icon: Stethoscope,
                onSelect: () => setDiagnosing(true),
              },
              canManageConnections &&
                !account.is_default && {
                  label: t('chooseAccount', 'Use for new ads'),
                  icon: CircleCheck,
                  // Takes the id of the record, not the account_id of the network that syncing
                  // uses. The account that is already the default doesn't get this entry.
                  onSelect: () => choose.mutate(account.id),
                },
              canManageConnections && {
                label: t('i18n.disconnect', 'Disconnect'),
                icon: Unplug,
                danger: true,
                // Only begins the question. The row shows no pending state until the answer is
                // yes.
                onSelect: () => void disconnect.ask(account),
              },
            ]}
          />
        )}
      </span>
      {isDiagnosing && (platform === 'linkedin' || platform === 'tiktok') && (
        <DiagnosisDialog network={platform} accountId={account.account_id} onClose={() => setDiagnosing(false)} />
      )}
    </li>
  )
}

/** New ads begin with this account from now on. */
function useChooseAccount() {
  const { t } = useTranslation('ads')
  const refreshAccounts = useAccountsRefresh()
  return useMutation({
    // The parameter name is also the argument name of the database function, so renaming it here
    // would change the call.
    mutationFn: async (p_id: string) => {
      // Without throwOnError a database error would come back as a value, and the mutation would
      // count as a success without its failure title.
      await backendClient.rpc('choose_ad_account', { p_id }).throwOnError()
    },
    // Runs after success and failure alike. The returned promise keeps the mutation pending until
    // the refresh has ended.
    onSettled: () => refreshAccounts(),
    meta: { failureTitle: t('notChosen', 'The account could not be chosen') },
  })
}

/**
 * Turns the state of an account into a badge. A running sync goes before what the record says,
 * since the record still tells of the time before it.
 */
function Health({ account, isSyncing }: { account: AdAccount; isSyncing: boolean }) {
  const { t } = useTranslation('ads')
  const health = isSyncing ? 'syncing' : adHealthOf(account)
  // Needs an entry for each state adHealthOf can return, because the badge spreads the one it
  // finds. "as const" keeps the variants as literal types.
  const looks = {
    not_connected: { label: t('health.notConnected', 'Not Connected'), icon: CircleAlert, variant: 'neutral' },
    never_synced: { label: t('health.neverSynced', 'Never Synced'), icon: Clock, variant: 'neutral' },
    syncing: { label: t('health.syncing', 'Syncing'), icon: LoaderCircle, variant: 'blue' },
    healthy: { label: t('health.healthy', 'Healthy'), icon: CircleCheck, variant: 'green' },
    needs_attention: { label: t('health.needsAttention', 'Needs Attention'), icon: TriangleAlert, variant: 'orange' },
  } as const
  return <StatusBadge status={health} {...looks[health]} />
}

/** Asks first, and names the ads that go on without us. */
function useDisconnectAdAccount(platform: AdPlatform) {
  const { t, i18n } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  // Used to read the running ads at the moment of the question, and not with each row that is
  // drawn.
  const queryClient = useQueryClient()
  const refresh = useAdRefresh()
  const refreshAccounts = useAccountsRefresh()
  const end = useMutation({
    mutationFn: (account_id: string) =>
      callFunction(`${platform}-ads-api`, { action: 'disconnect', workspace_id, account_id }),
    onSuccess: () => showToast({ title: t('i18n.accountDisconnected', 'Account disconnected') }),
    // Refreshes the ads as well as the accounts, because disconnecting takes the synced data of
    // the account with it. Both are awaited before the mutation stops being pending.
    onSettled: () => Promise.all([refresh(), refreshAccounts()]),
    meta: { failureTitle: t('disconnectFailed', 'The account could not be disconnected') },
  })
  const ask = async ({ id, account_name, account_id }: AdAccount) => {
    // A stale time of 0 makes this a fresh read even if the cache has an answer. The warning names
    // ads that go on costing money, so an old list could leave one out.
    const running = await queryClient.fetchQuery({ ...runningAdsQuery(id), staleTime: 0 })
    // Joins the names by the rules of the user's language. In English, three ads A, B and C become
    // "A, B, and C".
    const names = new Intl.ListFormat(i18n.language).format(running.map(({ name }) => name))
    const text = t(
      'adConnections.disconnectDesc',
      'Disconnect {{name}}? This will remove all synced data for this account.',
      { name: account_name ?? account_id },
    )
    // False when nothing is running, and the filter below then drops it. With no running ads the
    // question is one sentence block, with two it also names both.
    const goesOn =
      running.length > 0 && t('goesOn', 'These ads keep running at the network and cost money: {{names}}.', { names })
    const isSure = await askToConfirm({
      title: t('adConnections.disconnectTitle', 'Disconnect Account'),
      text: [text, goesOn].filter(Boolean).join(' '),
      action: t('i18n.disconnect', 'Disconnect'),
    })
    if (isSure) end.mutate(id)
  }
  // Pending covers the disconnecting itself, not the read or the question before it.
  return { isPending: end.isPending, ask }
}
