/** A record within a text: `[[deal:<id>|Retail launch]]`. */
export type Mention = { kind: string; id: string; label: string }

/** Brackets and lines within a name would end the mention early. */
export const writeMention = ({ kind, id, label }: Mention): string =>
  `[[${kind}:${id}|${label.replace(/[\s[\]|]+/g, ' ').trim()}]]`

const mention = /\[\[([a-z_]+):([^|\]]+)\|([^\]]+)\]\]/g

export function splitMentions(text: string): (string | Mention)[] {
  const parts: (string | Mention)[] = []
  let end = 0
  for (const found of text.matchAll(mention)) {
    const [whole, kind = '', id = '', label = ''] = found
    if (found.index > end) parts.push(text.slice(end, found.index))
    parts.push({ kind, id, label })
    end = found.index + whole.length
  }
  if (end < text.length) parts.push(text.slice(end))
  return parts
}

const mentionsOf = (text: string) =>
  splitMentions(text)
    .flatMap((part) => (typeof part === 'string' ? [] : [writeMention(part)]))
    .toSorted()
    .join()

/** Whether a text in other words still speaks of the very same records. */
export const keepsMentions = (text: string, wording: string): boolean => mentionsOf(text) === mentionsOf(wording)
