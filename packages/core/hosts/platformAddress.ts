import { platformDomain } from '~/packages/db/backendSettings'
import { isHostUnder } from './hostRegistry'

/** The platform's own address, above those of single workspaces; where there are none, that of this page. */
export const platformOrigin = (): string =>
  isHostUnder(location.hostname, platformDomain) ? `https://${platformDomain}` : location.origin

/** Where this application is opened, for links that leave the browser. */
export const getAppOrigin = (): string => location.origin

/** Providers lead back to one address, whichever workspace a sign-in began on. */
export const getAuthCallbackOrigin = platformOrigin

export const buildPlatformUrl = (path: string): string => platformOrigin() + path
