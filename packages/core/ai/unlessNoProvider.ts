import { NoAIProviderError } from './gatewayErrors'

/** What an AI answers; nothing where none is connected, for what can do without. */
export const unlessNoProvider = <Answer>(asked: Promise<Answer>): Promise<Answer | undefined> =>
  asked.catch((error: unknown) => {
    if (error instanceof NoAIProviderError) return undefined
    throw error
  })
