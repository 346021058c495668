import type { Backend } from '~/backend/server/backend'
import { sharedLimiter } from '~/backend/server/limiter'

const asked = sharedLimiter('payment asked for', 10, 60_000)

/**
 * Whether the provider may be asked again how this order or invoice stands. Pages that anybody opens say what is known already once it
 * has been asked often enough, whoever opened them: it hears only so many questions of a company.
 */
export const mayAsk = ({ database }: Backend, id: string): Promise<boolean> => asked.take(database, id)
