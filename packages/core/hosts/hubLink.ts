import { isTrustedUrl } from './trustedHosts'

type HubLink = {
  reason?: string
  /** The app that somebody looked for. */
  targetApp?: string
  tenantId?: string
  token?: string
  userId?: string
  lang?: string
  brandName?: string
  fromGlimmora?: boolean
}

const isOfSisterBrand = ({ brandName = '', fromGlimmora = false }: HubLink): boolean =>
  fromGlimmora || /glimmora/i.test(brandName)

/**
 * The way to the hub of the platform, where people arrive signed in, in their language. Nothing for an address that is not the
 * platform's, as it would get their access.
 */
export function buildHubLink(hub: string, link: HubLink): string | undefined {
  const url = isTrustedUrl(hub) ? new URL(hub) : undefined
  const said = {
    reason: link.reason,
    app: link.targetApp,
    tenant_id: link.tenantId,
    token: link.token,
    user_id: link.userId,
    lang: link.lang,
    brand: isOfSisterBrand(link) ? 'glimmora' : undefined,
  }
  for (const [name, value] of Object.entries(said)) if (value) url?.searchParams.set(name, value)
  return url?.href
}
