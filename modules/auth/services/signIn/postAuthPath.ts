import { isHostUnder } from '~/packages/core/hosts/hostRegistry'
import { platformDomain } from '~/packages/db/backendSettings'
import { asksForFlow } from './flowRequest'

export const onboardingPath = '/auth/onboarding'

/** Pages that only serve the way in: nobody is led back to them. */
const signInPages =
  /^\/(callback|auth(\/(login|signup|callback|confirm|verify-email|reset-password|forgot-password|sign-in-link|gateway|sso-callback)?)?)\/?$/

type Place = { origin: string; domain: string }

/**
 * The page that somebody wanted to see, out of an address that anyone may have written: a path, or an address on a host
 * of the platform, which opens here. Everything else leads to the beginning of a workspace.
 */
export function resolvePostAuthPath(
  wanted: string | null | undefined,
  { origin, domain }: Place = { origin: location.origin, domain: platformDomain },
): string {
  const url = wanted ? URL.parse(wanted, origin) : null
  const isWeb = url?.protocol === 'https:' || url?.protocol === 'http:'
  if (!url || !isWeb || (url.origin !== origin && !isHostUnder(url.hostname, domain))) return onboardingPath
  // "//other.example" would be the address of a host.
  const path = url.pathname.replace(/^\/+/, '/')
  if (signInPages.test(path) && !asksForFlow(url.searchParams)) return onboardingPath
  return path + url.search + url.hash
}
