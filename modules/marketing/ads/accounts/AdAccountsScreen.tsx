/*
 * Lists every ad network with its connection, its accounts and the buttons to sync or look for
 * them. The screen reads all accounts once and hands each network its share. A network compares
 * the sign-ins it knew with those it now has, and looks for accounts by itself when one was added.
 * An address with the hash of a network scrolls to its card and outlines it for a moment.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { RefreshCw } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { adPlatforms, type AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { ConnectionRow } from '~/shared/connections/ConnectionRow'
import { useConnection } from '~/shared/connections/useConnection'
import { useOmnarConnections } from '~/shared/connections/useOmnarConnections'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { adPlatformNames } from '~/modules/marketing/ads/ads'
import { adAccountsQuery, type AdAccount } from '~/modules/marketing/ads/adsData'
import { AdsPage } from '~/modules/marketing/ads/AdsPage'
import { useAdRefresh } from '~/modules/marketing/ads/useAdChanges'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { AccountRow } from './AccountRow'
import { useAccountsRefresh, useSyncAdAccounts } from './useSyncAdAccounts'

/**
 * Milliseconds from arriving at a card until its outline goes away.
 */
const outlined = 3000

/** Where the accounts of the networks are connected, and how they are. */
export function AdAccountsScreen() {
  const { t } = useTranslation('ads')
  const query = useQuery(adAccountsQuery(useWorkspaceId()))
  // Each network is as high as what is known of its connection.
  const { isPending, isPaused } = useOmnarConnections()
  // Stands in for both waits, first for the connections and then for the accounts, so the page
  // doesn't change its look between them. If the read of the connections is paused, as when
  // offline, the page goes on to the accounts.
  const skeleton = <Skeleton rows={12} />
  return (
    <AdsPage scrolls>
      <div className="max-w-page">
        {isPending && !isPaused ? (
          skeleton
        ) : (
          <QueryView
            skeleton={skeleton}
            query={query}
            errorTitle={t('accountsFailed', 'The accounts could not be loaded')}
          >
            {(accounts) =>
              adPlatforms.map((platform) => (
                <Network
                  key={platform}
                  platform={platform}
                  accounts={accounts.filter((one) => one.platform === platform)}
                />
              ))
            }
          </QueryView>
        )}
      </div>
    </AdsPage>
  )
}

/**
 * Draws the card of one network. It appears without any accounts too, since its connection row is
 * where the first sign-in begins.
 */
function Network({ platform, accounts }: { platform: AdPlatform; accounts: AdAccount[] }) {
  const { t } = useTranslation('ads')
  const { canManageConnections, isAdEditor } = useAdPermissions()
  // The ids of the workspace's valid sign-ins, joined into one string so that the effect below
  // compares them by value; a new array would differ at each render. Undefined means not loaded
  // yet, an empty result means loaded with no sign-in.
  const signIns = useOmnarConnections()
    .data?.oauth.filter((one) => one.provider === `${platform}-ads` && one.owner === 'workspace' && !one.is_expired)
    .map((one) => one.id)
    .join(' ')
  // Links lead here by this id: the hash #ad-platform-tiktok means the card of tiktok.
  const id = `ad-platform-${platform}`
  const { card, isOutlined } = useOutline(id)
  const find = useFindAccounts(platform)
  // Syncs all accounts of the card together and is offered from two accounts on, as a single one
  // has its own button. The names go along by account id, with the id itself where a name is
  // missing.
  const sync = useSyncAdAccounts(platform)
  const isConnected = Boolean(signIns)
  const isOff = useConnection(`${platform}-ads`, 'workspace').state === 'not set up'
  // Whoever has just signed in sees their accounts without asking for them.
  const former = useRef(signIns)
  // React Query keeps mutate the same between renders, while the object around it changes. As a
  // dependency, the whole object would run the effect far more often.
  const look = find.mutate
  useEffect(() => {
    // Undefined means this is the first answer, and sign-ins that were there already start no
    // search. Going from none to "a" does start one, as does going from "a" to "a b". Going from
    // "a b" to "a" doesn't, because nothing was added.
    const known = former.current
    if (known !== undefined && signIns?.split(' ').some((one) => !known.includes(one))) look()
    // Set after the comparison, so that each sign-in counts as new once.
    former.current = signIns
  }, [signIns, look])
  return (
    <section
      ref={card}
      id={id}
      aria-label={adPlatformNames[platform]}
      className={classes(
        'border-b py-4 outline-2 outline-offset-4 last:border-0',
        isOutlined ? 'rounded-lg outline-ring' : 'outline-transparent',
      )}
    >
      <ul>
        <ConnectionRow service={`${platform}-ads`} owner="workspace" canChange={canManageConnections} />
      </ul>
      {accounts.length > 0 && (
        <ul className="ms-0 divide-y border-t md:ms-12">
          {accounts.map((account) => (
            <AccountRow key={account.id} account={account} platform={platform} />
          ))}
        </ul>
      )}
      <div className="mt-2 flex gap-2 empty:hidden md:ms-12">
        {isAdEditor && accounts.length > 1 && !isOff && (
          <Button
            size="sm"
            icon={RefreshCw}
            loading={sync.isPending}
            onClick={() =>
              sync.mutateAsync({
                accountIds: accounts.map(({ account_id }) => account_id),
                names: Object.fromEntries(accounts.map((one) => [one.account_id, one.account_name ?? one.account_id])),
              })
            }
          >
            {t('syncAll', 'Sync all')}
          </Button>
        )}
        {canManageConnections && isConnected && (
          <Button size="sm" variant="ghost" loading={find.isPending} onClick={() => find.mutateAsync()}>
            {t('findAccounts', 'Look for accounts')}
          </Button>
        )}
      </div>
    </section>
  )
}

/** Whoever was led to a card finds it by its outline. */
function useOutline(id: string) {
  // The key changes with each navigation. Following the same link again therefore scrolls and
  // outlines again, though the hash is the same.
  const { hash, key } = useLocation()
  const card = useRef<HTMLElement>(null)
  const [isOutlined, setOutlined] = useState(false)
  const isMeant = hash === `#${id}`
  useEffect(() => {
    if (!isMeant) return undefined
    card.current?.scrollIntoView({ behavior: 'smooth', block: 'center' })
    // Set in a later task and not in the effect itself, so the card is first drawn without its
    // outline.
    const begin = setTimeout(() => setOutlined(true))
    // Counted from the same moment as the scrolling, so a slow scroll takes from the time the
    // outline can be seen.
    const end = setTimeout(() => setOutlined(false), outlined)
    // Runs when the hash or key changes and when the card goes. Without clearing, the end timer of
    // an earlier visit could cut short the outline of the next.
    return () => {
      clearTimeout(begin)
      clearTimeout(end)
      setOutlined(false)
    }
  }, [isMeant, key])
  // The caller has to put the ref on the element that carries the id, or nothing is scrolled to.
  return { card, isOutlined }
}

/** Reads which accounts the sign-in opens. */
function useFindAccounts(platform: AdPlatform) {
  const { t } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  const refresh = useAdRefresh()
  const refreshAccounts = useAccountsRefresh()
  return useMutation({
    mutationFn: () => callFunction(`${platform}-ads-api`, { action: 'find_accounts', workspace_id }),
    // Runs after a failure as well, and the button keeps loading until both refreshes are done.
    onSettled: () => Promise.all([refresh(), refreshAccounts()]),
    meta: { failureTitle: t('findFailed', 'The accounts could not be read') },
  })
}
