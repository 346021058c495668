import type { Sql } from '~/backend/server/database/database'
import { hasProvider, providerFor, type Provider } from './provider'

const platform = '00000000-0000-0000-0000-000000000000'

/** The AI service for the platform's own work, which has the budget of one workspace and stands in nobody's account. */
export function platformProvider(database: Sql): Provider | undefined {
  const provider = hasProvider() ? providerFor(platform, database) : undefined
  return provider && { ...provider, note: async () => {} }
}
