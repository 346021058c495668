/** `{{deal.name}}`, with or without blanks inside the braces. */
const placeholder = /\{\{([^{}]*)\}\}/g

export const placeholdersIn = (text: string): string[] =>
  [...text.matchAll(placeholder)].map(([, name = '']) => name.trim())

/** The names that a text asks for and its trigger does not know, each once. Without a trigger nothing is wrong yet. */
export function unknownPlaceholders(text: string, known: ReadonlySet<string>): string[] {
  if (known.size === 0) return []
  return [...new Set(placeholdersIn(text).filter((name) => !known.has(name)))]
}

/** What a record says in place of each name. Values are never read for names again. */
export const fillIn = (text: string, valueOf: (name: string) => string): string =>
  text.replace(placeholder, (_, name: string) => valueOf(name.trim()))
