import { readJson, tabText } from '~/packages/db/textStore'

const key = 'zorvex:connection_from'

const left = () => readJson<{ from: string; state: string }>(tabText.get(key))

/** For those whom the page itself led to an outside service: where they were, also when they refused there. */
export const rememberPlace = (state: string): void =>
  void tabText.set(key, JSON.stringify({ from: location.pathname + location.search, state }))

export const rememberedPlace = (): string => left()?.from ?? '/home'

/** Whether a service answers what this tab asked it. Others come by a link that anybody can write. */
export const hasAsked = (state: string | null): boolean => state !== null && state === left()?.state
