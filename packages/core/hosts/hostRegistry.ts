import { platformDomain } from '~/packages/db/backendSettings'

/** The hosts that belong to the platform: its own domain, and those of the brands that live on it. */
export type HostRegistry = {
  platformDomain: string
  /** From a brand's domain to its slug. */
  brandDomains: Map<string, string>
}

export const hostRegistry: HostRegistry = { platformDomain, brandDomains: new Map() }

export const isHostUnder = (host: string, domain: string): boolean =>
  domain !== '' && (host === domain || host.endsWith(`.${domain}`))

/** On this machine: there are no hosts for single workspaces. */
export const isLocalHost = (host: string): boolean => ['', 'localhost', '127.0.0.1', '[::1]'].includes(host)
