import type { LucideIcon } from 'lucide-react'
import { wordsOf } from '~/packages/core/help/findArticles'
import type { HelpArticle } from '~/packages/core/help/helpArticle'

/** Something that can be done in an editor. */
export type EditorTool = {
  name: string
  /** Its key as "⌘D". */
  shortcut?: string
  /** Other words by which people ask for it. */
  words?: string
  /** How it is done, in Markdown. */
  answer?: string
  /** Leads there. */
  open?: () => void
}

/** What an editor adds to its help. Panels are found there anyway. */
export type EditorHelp = {
  /** Asked for when somebody opens the help. */
  tools?: () => EditorTool[]
  articles?: () => Promise<HelpArticle[]>
  /** What else it offers to whoever is stuck. */
  entries?: { icon: LucideIcon; label: string; onSelect: () => void }[]
}

/** "Cropping" means "Crop". */
const isAlike = (one: string, other: string) => one.startsWith(other) || other.startsWith(one)

/** The tools of which a question speaks, the closest first: half of its words have to mean them. */
export function findTools(question: string, tools: EditorTool[]): EditorTool[] {
  const asked = [...new Set(wordsOf(question))]
  if (asked.length === 0) return []
  const found = tools.flatMap((tool) => {
    const name = wordsOf(tool.name)
    const all = [...name, ...wordsOf(tool.words ?? '')]
    const met = asked.filter((word) => all.some((known) => isAlike(word, known))).length
    // Of two that fit, the one whose whole name was said.
    const named = name.filter((known) => asked.some((word) => isAlike(word, known))).length / (name.length || 1)
    return met > 0 && met * 2 >= asked.length ? [{ tool, score: met + named / 2 }] : []
  })
  return found.toSorted((one, other) => other.score - one.score).map(({ tool }) => tool)
}
