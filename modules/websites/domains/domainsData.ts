/*
 * Reads the domain purchases of a site and provides the mutations that search for domains and
 * start the checkouts for buying and renewing. Each mutation shows its own failure as a toast and
 * sets meta.tellsFailure along with it. The checkouts only hand back the answer of the server
 * function; it is the caller who takes the url from it and leaves the page.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf } from '~/packages/db/backendError'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { showToast } from '~/shared/ui/showToast'

/**
 * The order is part of the contract: the domain tab takes the first matching renewal as the
 * current one, which is right only with the newest on top. The limit of 100 counts renewals too,
 * so beyond it the oldest rows are missing.
 */
export const domainPurchasesQuery = (websiteId: string) =>
  backendQuery(['domain-purchases', websiteId], () =>
    backendClient
      .from('domain_purchases')
      .select('id, domain, status, years, expires_at, price_cents, currency, renews, failure, payment_url, created_at')
      .eq('website_id', websiteId)
      .order('created_at', { ascending: false })
      .limit(100),
  )

/**
 * Searched when the caller passes no tlds of its own.
 */
const endings = ['com', 'net', 'org', 'shop', 'no', 'eu', 'io']

/** Which domains are free, with their prices. What goes wrong is told here. */
export function useDomainSearch() {
  const { t } = useTranslation('sites')
  return useMutation({
    mutationFn: async ({ query, tlds = endings }: { query: string; tlds?: string[] }) => {
      // Missing results become an empty list, so a finished search can be told from one that has
      // no answer yet. A warning arrives with a successful answer and is therefore shown as a
      // note, not as an error.
      const { results = [], warning } = await callFunction('domain-registrar', { action: 'search', query, tlds })
      if (warning) showToast({ kind: 'info', title: t('i18n.note', 'Note'), text: warning })
      return { results, warning }
    },
    meta: { tellsFailure: true },
    onError: (error) => {
      const message = errorMessageOf(error, 'Failed to search domains')
      // The cause is recognised by words in the message, so rewording them on the server changes
      // which toast appears. Whatever matches neither test is shown with its own message.
      if (/not yet configured|REGISTRAR_NOT_CONFIGURED/.test(message))
        showToast({
          kind: 'error',
          title: t('i18n.domainServiceUnavailable', 'Domain Service Unavailable'),
          text: t(
            'i18n.domainServiceText',
            'Domain registration is being set up. Please try again later or contact support.',
          ),
        })
      else if (message.includes('REGISTRAR_API_ERROR'))
        showToast({
          kind: 'error',
          title: t('i18n.searchTemporarilyUnavailable', 'Search Temporarily Unavailable'),
          text: t(
            'i18n.searchTemporarilyText',
            'The domain registrar service is experiencing issues. Please try again shortly.',
          ),
        })
      else showToast({ kind: 'error', title: t('i18n.searchFailed', 'Search failed'), text: message })
    },
  })
}

type CheckoutRequest = { purchase_id: string; website_id: string; domain: string; years?: number }

/** Leads to where a domain is paid. */
export function useDomainCheckout() {
  const { t } = useTranslation('sites')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: (request: CheckoutRequest) => callFunction('domain-checkout', request),
    meta: { tellsFailure: true },
    // Runs after success and failure alike. The key leaves out the website id and so matches the
    // purchases of every site as a prefix.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['domain-purchases'] }),
    onError: (error) =>
      showToast({
        kind: 'error',
        title: t('i18n.checkoutFailed', 'Checkout failed'),
        text: reasonOf(error, 'Failed to start checkout'),
      }),
  })
}

/**
 * Takes the id of the purchase to extend, not a domain name, and asks for one year unless told
 * otherwise.
 */
export function useDomainRenewalCheckout() {
  const { t } = useTranslation('sites')
  return useMutation({
    mutationFn: ({ purchaseId, years = 1 }: { purchaseId: string; years?: number }) =>
      callFunction('domain-renewal-checkout', { purchaseId, years }),
    meta: { tellsFailure: true },
    onError: (error) =>
      showToast({
        kind: 'error',
        title: t('i18n.renewalCheckoutFailed', 'Renewal checkout failed'),
        text: reasonOf(error, 'Failed to start renewal checkout'),
      }),
  })
}
