import type { ReactNode } from 'react'

const escaped = (name: string) => name.replaceAll(/[.*+?^${}()|[\]\\]/g, String.raw`\$&`)

/** Marks the names of colleagues behind an "@". */
export function highlightMentions(text: string, members: { name: string }[]): ReactNode[] {
  // "Ana Maria" is meant before "Ana".
  const names = members
    .map(({ name }) => name)
    .filter(Boolean)
    .toSorted((a, b) => b.length - a.length)
  if (names.length === 0) return [text]
  const pieces = text.split(new RegExp(`(@(?:${names.map(escaped).join('|')}))`))
  return pieces.map((piece, index) =>
    index % 2 === 1 ? (
      <mark key={index} className="rounded-xs bg-primary-soft px-0.5 text-primary-text">
        {piece}
      </mark>
    ) : (
      piece
    ),
  )
}
