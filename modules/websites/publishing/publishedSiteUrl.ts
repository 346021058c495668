import { isHostUnder, isLocalHost } from '~/packages/core/hosts/hostRegistry'
import { platformDomain as ourDomain } from '~/packages/db/backendSettings'

/** Where applications are tried out before they have a host of their own. */
const trialDomains = ['ciralo.dev', 'sandbox.ciralo.dev', 'preview.ciralo.dev']

type Options = { subdomainSuffix?: string | null; isEnterprise?: boolean | null }

/** The host of a published website; nothing where sites have none, such as on one's own machine. */
export function publishedSiteUrl(
  subdomain: string | null | undefined,
  platformDomain: string | null | undefined = ourDomain,
  { subdomainSuffix, isEnterprise }: Options = {},
  here: string = location.hostname,
): string | undefined {
  const domain = platformDomain || ourDomain
  if (!subdomain || !domain || isLocalHost(here) || trialDomains.some((trial) => isHostUnder(here, trial)))
    return undefined
  const suffix = isEnterprise ? '' : subdomainSuffix?.trim()
  return `https://${[subdomain, suffix, domain].filter(Boolean).join('.')}`
}
