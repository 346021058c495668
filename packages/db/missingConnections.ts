export type MissingConnection = { service: string; owner: 'person' | 'workspace' }

/** By the words in which a function has refused: whoever tells them can offer to connect that service. */
const missing = new Map<string, MissingConnection>()

export const noteMissingConnection = (words: string, connection: MissingConnection) => missing.set(words, connection)

export const missingConnection = (words: string | undefined) => (words ? missing.get(words) : undefined)
