import type { EmbeddedEditor } from './embeddedEditor'

const files = import.meta.glob<{ default: EmbeddedEditor }>('../../../**/embedded.ts', { eager: true })

/** How projects open within other sites, by their kind. */
export const embeddedEditors: Partial<Record<string, EmbeddedEditor['editor']>> = Object.fromEntries(
  Object.values(files).flatMap(({ default: { kinds, editor } }) => kinds.map((kind) => [kind, editor])),
)

/** Kinds of projects that can only be looked at there. */
export const kindsOnlyRead: string[] = Object.values(files).flatMap(({ default: { kinds, isOnlyRead } }) =>
  isOnlyRead ? kinds : [],
)
