import type { Consent, OutsideService } from './outsideService'

export type Client = { id: string; secret: string }

const nameOf = (id: string) => id.replaceAll('-', '_').toUpperCase()

/** Under which names this copy is known to a service: the service's own settings go first. */
export function clientOf(id: string, { settings, needs = [] }: Consent, env = process.env): Client | undefined {
  if (needs.some((name) => !env[name])) return undefined
  const name = [nameOf(id), settings].find((name) => env[`${name}_CLIENT_ID`])
  const secret = env[`${name}_CLIENT_SECRET`]
  return name && secret ? { id: env[`${name}_CLIENT_ID`] ?? '', secret } : undefined
}

/** Which settings a copy still needs. */
export const missingSettings = ({ settings, needs = [] }: Consent, env = process.env): string[] =>
  [`${settings}_CLIENT_ID`, `${settings}_CLIENT_SECRET`, ...needs].filter((name) => !env[name])

/** The outside services that can be connected in this copy. */
export const providersSetUp = (services: Map<string, OutsideService>): string[] =>
  [...services].filter(([id, { consent, key }]) => key || (consent && clientOf(id, consent))).map(([id]) => id)
