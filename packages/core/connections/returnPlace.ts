import { tabText } from '~/packages/db/textStore'

const key = 'zorvex:connection_from'

/** For those whom the page itself led to an outside service: where they were, also when they refused there. */
export const rememberPlace = (): void => void tabText.set(key, location.pathname + location.search)

export const rememberedPlace = (): string => tabText.get(key) ?? '/home'

/** Whether this tab went to a service by itself. Others may come by a link that anybody can write. */
export const hasLeftForService = (): boolean => tabText.get(key) !== null
