import type { AskMessage } from '~/packages/core/ai/askMessages'

export type ShownMessage = AskMessage & {
  /** The answer is still being written. */
  isStreaming?: boolean
}

export const noMessages: ShownMessage[] = []

/** A conversation is called after its first question, cut between two words. */
export function nameOf(question: string): string {
  const line = question.trim().replace(/\s+/g, ' ')
  if (line.length <= 60) return line
  const cut = line.slice(0, 60)
  return `${cut.slice(0, Math.max(cut.lastIndexOf(' '), 30))}…`
}

/** The words of an answer without the signs of its layout and the names of its sources. */
export const plainWords = (answer: string): string =>
  answer
    .replace(/ ?\[[^\]\n]{2,80}\](?!\()/g, '')
    .replace(/^\s*(?:#{1,6}|[-*+>])\s+/gm, '')
    .replace(/\*\*|`/g, '')
    .replace(/\s+/g, ' ')
    .trim()

const closedIn = (message?: AskMessage) => message?.sources?.filter(({ isClosed }) => isClosed).length ?? 0

type Known = { messages: ShownMessage[]; own: Set<string>; removed: string[] }

/** What is saved, with what was written here and is not saved yet, and without what has gone from here. */
export function addSaved({ messages, own, removed }: Known, saved: AskMessage[]): ShownMessage[] {
  const here = new Map(messages.map((message) => [message.id, message]))
  const ids = new Set(saved.map(({ id }) => id))
  const all = [
    // The same object again, so that nothing is drawn anew. What was closed meanwhile has no words any more.
    ...saved.map((message) => {
      const known = here.get(message.id)
      const isSame = known?.isClosed === message.isClosed && closedIn(known) === closedIn(message)
      return known && (known.isStreaming || isSame) ? known : message
    }),
    ...messages.filter(({ id }) => own.has(id) && !ids.has(id)),
  ]
  return all
    .filter(({ id }) => !removed.includes(id))
    .toSorted((one, other) => Date.parse(one.timestamp) - Date.parse(other.timestamp))
}
