import type { ComponentType } from 'react'

/** An editor as other sites show it; the default export of an `embedded.ts`. */
export type EmbeddedEditor = {
  /** The kinds of projects that it opens. */
  kinds: string[]
  /** Loaded when a project of such a kind is opened; `useEmbedAccess` names it. */
  editor: () => Promise<ComponentType>
  /** It shows what they hold, and changes nothing. */
  isOnlyRead?: boolean
}

export const embeddedEditor = (editor: EmbeddedEditor): EmbeddedEditor => editor
