import type { Text } from '~/packages/core/text'

/** What the template of a project does not allow of a change, and what it would be done to, by the name that people know. */
export type Withheld = { words: Text & { values?: Record<string, string | number> }; name?: string }

/** How the rules of one kind of project speak of it. */
export type RuledKind<Document, Part> = {
  /** All that a rule can be about, such as elements, pages, clips and fields, by an id that it keeps. */
  partsOf: (document: Document) => Map<string, Part>
  /** What is refused of what was done to a part. Without `before` it is new, without `after` it is gone. */
  refuse: (before: Part | undefined, after: Part | undefined) => Withheld | undefined
}

/** Compares a project before and after a change: all that its template does not allow of it. */
export function withheld<Document, Part>(
  before: Document,
  after: Document,
  { partsOf, refuse }: RuledKind<Document, Part>,
): Withheld[] {
  const [former, next] = [partsOf(before), partsOf(after)]
  const added = [...next].flatMap(([id, part]) => (former.has(id) ? [] : (refuse(undefined, part) ?? [])))
  const changed = [...former].flatMap(([id, part]) => {
    const now = next.get(id)
    return now === part ? [] : (refuse(part, now) ?? [])
  })
  return [...changed, ...added]
}
