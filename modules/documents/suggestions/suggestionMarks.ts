import { Mark } from '@tiptap/core'
import type { Mark as ProseMark, Node } from '@tiptap/pm/model'

export type SuggestionKind = 'suggestionInsert' | 'suggestionDelete'

/** Who proposes a change of the text, and when. Neighbouring words with the same `suggestionId` are one suggestion. */
export type SuggestionOrigin = {
  suggestionId: string
  author: string
  authorId: string
  createdAt: string
}

const stored = {
  suggestionId: 'data-suggestion-id',
  author: 'data-author',
  authorId: 'data-author-id',
  createdAt: 'data-created-at',
}

const suggestionMark = (name: SuggestionKind, sign: string, role: string) =>
  Mark.create({
    name,
    // What somebody writes behind crossed-out words is not crossed out.
    inclusive: name === 'suggestionInsert',
    addAttributes: () =>
      Object.fromEntries(
        Object.entries(stored).map(([attribute, markup]) => [
          attribute,
          {
            default: '',
            parseHTML: (element: HTMLElement) => element.getAttribute(markup) ?? '',
            renderHTML: ({ [attribute]: value }: Record<string, unknown>) => (value ? { [markup]: value } : {}),
          },
        ]),
      ),
    parseHTML: () => [{ tag: `span[${sign}]` }],
    renderHTML: ({ HTMLAttributes }) => ['span', { [sign]: '', role, ...HTMLAttributes }, 0],
  })

export const suggestionMarks = [
  suggestionMark('suggestionInsert', 'data-suggestion-insert', 'insertion'),
  suggestionMark('suggestionDelete', 'data-suggestion-delete', 'deletion'),
]

export const suggestionOn = ({ marks }: Pick<Node, 'marks'>, kind: SuggestionKind): ProseMark | undefined =>
  marks.find(({ type }) => type.name === kind)
