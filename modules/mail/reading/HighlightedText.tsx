/** A text with what was searched for marked in it. */
export function HighlightedText({ text, query }: { text: string; query: string }) {
  const words = query.trim()
  if (!words) return text
  const pattern = new RegExp(`(${words.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')})`, 'gi')
  return text.split(pattern).map((piece, index) =>
    piece.toLowerCase() === words.toLowerCase() ? (
      // The pieces of a text have no other name than their place.
      // oxlint-disable-next-line react/no-array-index-key
      <mark key={index} className="rounded-xs bg-amber-soft text-amber-text">
        {piece}
      </mark>
    ) : (
      piece
    ),
  )
}
