/*
 * Lists the domain purchases of one site with their state, and below them offers a search for
 * buying another domain. One query holds first purchases and renewals alike; the list is drawn
 * from the former, and each row looks up its renewal in the same data. Buying, renewing and paying
 * all leave the app through location.assign. The purchase parameter in the address names the
 * payment to follow, and both queries poll for as long as something is unfinished.
 */
import { useQuery } from '@tanstack/react-query'
import { Globe, Search } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import type { Site } from '~/modules/websites/publishing/sitesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'
import { domainPurchasesQuery, useDomainCheckout, useDomainRenewalCheckout, useDomainSearch } from './domainsData'
import { DomainStatusBadge } from './DomainStatusBadge'
import { MarkedText } from '~/shared/ui/MarkedText'

/**
 * Milliseconds between two polls, shared by the follow call and the list of purchases.
 */
const waiting = 3000

/**
 * The results live in the search mutation, so nothing is fetched before the form is submitted.
 * Each click on Buy draws a new purchase id in the browser, sends it with the site and the domain,
 * and leaves for the returned url once the checkout has answered.
 */
function Found({ site }: { site: Site }) {
  const { t, i18n } = useTranslation('sites')
  // The subdomain is a first suggestion. useState reads it on the first render only, so a later
  // change of the site does not overwrite what was typed.
  const [query, setQuery] = useState(site.subdomain ?? '')
  const search = useDomainSearch()
  // One mutation serves all results, so a button compares variables.domain with its own domain to
  // know whether the loading state is meant for it.
  const checkout = useDomainCheckout()
  // Undefined before the first answer and again while a new search runs, because a mutation drops
  // its data when it starts. The "Nothing found" text therefore needs an answer that really is
  // empty.
  const results = search.data?.results
  return (
    <section className="grid gap-4 rounded-lg border bg-card p-4">
      <div>
        <h2 className="text-sm font-semibold">{t('domains.find', 'Find a domain')}</h2>
        <p className="text-xs text-muted-foreground">
          {t('domains.findText', 'An address of your own, such as company.example. It shows this website.')}
        </p>
      </div>
      <form
        className="flex items-end gap-2"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and reload the page.
          event.preventDefault()
          // Blank input sends nothing, and spaces around a name are cut for the request only: "
          // acme " is searched as "acme" while the field keeps what was typed.
          if (query.trim()) search.mutate({ query: query.trim() })
        }}
      >
        <div className="min-w-0 flex-1">
          <TextField hideLabel label={t('domains.name', 'Domain')} maxLength={100} value={query} onChange={setQuery} />
        </div>
        <Button type="submit" icon={Search} variant={results ? 'secondary' : 'primary'} loading={search.isPending}>
          {t('domains.search', 'Search')}
        </Button>
      </form>
      {results?.length === 0 && (
        <p className="text-sm text-muted-foreground">{t('domains.none', 'Nothing found. Try another name.')}</p>
      )}
      {results && results.length > 0 && (
        <ul className="divide-y border-t">
          {results.map(({ domain, available, price, currency }) => (
            <li key={domain} className="flex min-h-12 items-center gap-3 text-sm">
              <span className="min-w-0 flex-1 truncate font-medium">{domain}</span>
              {available ? (
                <>
                  <span className="tnum text-muted-foreground">
                    {t('domains.yearly', '{{price}} a year', { price: writeExactly(price, currency, i18n.language) })}
                  </span>
                  <Button
                    size="sm"
                    loading={checkout.isPending && checkout.variables.domain === domain}
                    onClick={() =>
                      checkout.mutate(
                        { purchase_id: crypto.randomUUID(), website_id: site.id, domain },
                        { onSuccess: ({ url }) => location.assign(url) },
                      )
                    }
                  >
                    {t('domains.buy', 'Buy')}
                  </Button>
                </>
              ) : (
                <span className="text-subtle-foreground">{t('domains.taken', 'Taken')}</span>
              )}
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}

/** The domains that lead to a website, and the way to another one. */
export function DomainTab({ site }: { site: Site }) {
  const { t } = useTranslation('sites')
  const { canAccess } = useModuleAccess()
  // Decides on the payment and renewal buttons and on the whole search. Without it the list can
  // still be read.
  const canEdit = canAccess('website', 'contribute')
  const [params] = useSearchParams()
  // Null when the address names no purchase. That switches the follow query off, and then no
  // pending row counts as being paid at the moment.
  const purchase = params.get('purchase')
  const renew = useDomainRenewalCheckout()
  // Whoever comes back from paying need not wait until somebody looks after it.
  useQuery({
    queryKey: ['followed-domain-purchase', purchase],
    // Of the answer only isWaiting is read, to decide whether to ask again. What the rows show
    // comes from the purchases query below.
    queryFn: () => callFunction('domain-registrar', { action: 'follow', purchase_id: purchase }),
    enabled: purchase !== null,
    retry: false,
    // A first call that fails leaves no data, and with retries off the polling does not start. A
    // later failure keeps the last data, so polling goes on if that still said isWaiting.
    refetchInterval: ({ state }) => (state.data?.isWaiting ? waiting : false),
  })
  const purchases = useQuery({
    ...domainPurchasesQuery(site.id),
    // Rows in processing are polled for whoever looks, a pending one only if the address names it;
    // otherwise a checkout that nobody finishes would keep the poll running. With purchase=a and
    // both a and b pending, the list is polled because of a, and once a is active it stops
    // although b is still pending. Renewals count too, as they are rows of the same list.
    refetchInterval: ({ state }) =>
      state.data?.some(({ id, status }) => status === 'processing' || (status === 'pending' && id === purchase))
        ? waiting
        : false,
  })
  return (
    <div className="grid max-w-form gap-6">
      <QueryView query={purchases} size="panel" errorTitle={t('domains.notRead', 'The domains could not be loaded')}>
        {(all) => {
          // A renewal is a row whose renews holds the id of the purchase it extends. It gets no
          // line of its own and is found again by that id below.
          const shown = all.filter(({ renews, status }) => !renews && status !== 'cancelled')
          // Draws nothing instead of an empty frame; the search underneath does not depend on it.
          if (shown.length === 0) return null
          return (
            <ul className="divide-y overflow-hidden rounded-lg border bg-card">
              {shown.map(({ id, domain, status, expires_at, failure, payment_url }) => {
                // The newest stands first.
                const renewal = all.find((one) => one.renews === id && one.status !== 'cancelled')
                // A renewal is on its way when it is processing, or pending and named by the
                // address. The row then shows "Being renewed" and hides both buttons, so the same
                // renewal is not started or paid a second time meanwhile.
                const isOnItsWay =
                  renewal?.status === 'processing' || (renewal?.status === 'pending' && renewal.id === purchase)
                // The renewal is asked before the purchase itself. With an active purchase and a
                // pending renewal, payAt is the payment_url of the renewal, and "Go to payment"
                // takes the place of "Renew". If that renewal has failed, neither entry is
                // pending, payAt is undefined and "Renew" is offered again. A pending row without
                // a payment_url gives no payment button.
                const payAt = [renewal, { status, payment_url }].find((one) => one?.status === 'pending')?.payment_url
                return (
                  <li key={id} className="flex min-h-14 flex-wrap items-center gap-3 px-4 py-2 text-sm">
                    <Globe size={16} aria-hidden className="text-muted-foreground" />
                    <span className="min-w-0 flex-1">
                      <span className="block truncate font-medium">
                        {status === 'active' ? (
                          <a href={`https://${domain}`} target="_blank" rel="noopener" className="hover:underline">
                            {domain}
                          </a>
                        ) : (
                          domain
                        )}
                      </span>
                      <span className="flex gap-1 text-xs text-muted-foreground">
                        {failure ??
                          (expires_at && (
                            <>
                              <MarkedText
                                text={t('domains.until', 'Until {{when}}')}
                                values={{ when: <Day value={expires_at} /> }}
                              />
                            </>
                          ))}
                      </span>
                      {renewal?.status === 'failed' && (
                        <span className="block text-xs text-red-text">
                          {t('domains.notRenewed', 'Not renewed, and refunded. {{reason}}', {
                            reason: renewal.failure,
                          })}
                        </span>
                      )}
                    </span>
                    {isOnItsWay && (
                      <span className="text-xs text-muted-foreground">{t('domains.renewing', 'Being renewed')}</span>
                    )}
                    <DomainStatusBadge status={status} />
                    {canEdit && !isOnItsWay && payAt && (
                      <Button size="sm" onClick={() => location.assign(payAt)}>
                        {t('domains.pay', 'Go to payment')}
                      </Button>
                    )}
                    {canEdit && !isOnItsWay && !payAt && ['active', 'expired'].includes(status) && (
                      <Button
                        size="sm"
                        loading={renew.isPending && renew.variables.purchaseId === id}
                        onClick={() =>
                          renew.mutate({ purchaseId: id }, { onSuccess: ({ url }) => location.assign(url) })
                        }
                      >
                        {t('domains.renew', 'Renew')}
                      </Button>
                    )}
                  </li>
                )
              })}
            </ul>
          )
        }}
      </QueryView>
      {canEdit && <Found site={site} />}
    </div>
  )
}
