import { AsyncLocalStorage } from 'node:async_hooks'
import { oneInstance } from '~/backend/server/oneInstance'

/** The function or job that runs at this moment, by its name, the person who called it, and whose turn it has taken. */
export const atWork = oneInstance(
  'at work',
  () => new AsyncLocalStorage<{ name: string; personId: string | null; whose?: string }>(),
)
