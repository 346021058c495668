import { AsyncLocalStorage } from 'node:async_hooks'

/** The function or job that runs at this moment, by its name, and the person who called it. */
export const atWork = new AsyncLocalStorage<{ name: string; personId: string | null }>()
