import type { Json } from '~/packages/db/database.types'

export const writeConfig = (config: Json): string => (config === null ? '' : JSON.stringify(config, null, 2))

/** The steps as they are stored; undefined where the text is no JSON object. */
export function readConfig(text: string): Json | undefined {
  if (!text.trim()) return null
  try {
    const read: Json = JSON.parse(text)
    return typeof read === 'object' && !Array.isArray(read) ? read : undefined
  } catch {
    return undefined
  }
}
