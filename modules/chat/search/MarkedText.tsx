import type { ReactNode } from 'react'

const before = 40

/** The place of a text where the first word stands, with all of the words marked. */
export function MarkedText({ text, words }: { text: string; words: string[] }): ReactNode {
  const wanted = words.filter(Boolean).map((word) => word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'))
  if (wanted.length === 0) return text
  const pattern = new RegExp(`(${wanted.join('|')})`, 'gi')
  const first = text.search(pattern)
  const shown = first > before * 2 ? `…${text.slice(first - before)}` : text
  // Every second part is one of the words.
  return shown.split(pattern).map((part, index) =>
    index % 2 ? (
      <mark key={index} className="rounded-xs bg-amber-soft text-foreground">
        {part}
      </mark>
    ) : (
      part
    ),
  )
}
