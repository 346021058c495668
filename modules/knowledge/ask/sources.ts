import type { AskPassage } from '~/packages/core/ai/askMessages'
import { isId } from '~/packages/core/isId'
import { unescaped } from '~/packages/core/unescaped'

/** A passage of any origin: some come without a document of their own. */
export type Passage = Pick<AskPassage, 'documentId' | 'fileName' | 'sourceUrl' | 'score'> &
  Partial<Pick<AskPassage, 'entityId' | 'place' | 'isClosed'>> & { content?: string }

export type SourceGroup = {
  fileName: string
  sourceUrl: string
  documentId: string
  bestScore: number
  passages: Passage[]
  cited: boolean
}

/** One source for each document, the best first. */
export function groupSources(passages: Passage[]): SourceGroup[] {
  const groups = new Map<string, SourceGroup>()
  for (const passage of passages) {
    const { documentId, fileName, content = '', sourceUrl, score } = passage
    const key = documentId || fileName || content.slice(0, 60)
    const group = groups.get(key)
    if (group) {
      group.passages.push(passage)
      group.bestScore = Math.max(group.bestScore, score)
    } else {
      const found = {
        fileName: fileName || (passage.isClosed ? '' : 'Source'),
        sourceUrl,
        documentId,
        bestScore: score,
      }
      groups.set(key, { ...found, passages: [passage], cited: false })
    }
  }
  return [...groups.values()].toSorted((one, other) => other.bestScore - one.bestScore)
}

const tidy = (name: string): string =>
  name
    .toLowerCase()
    .replace(/[_-]/g, ' ')
    .replace(/\.[^.\s]*$/, '')
    .trim()

/** A name in brackets stands for a document, written as it is called or a little shorter or longer. */
function names(bracketed: string, fileName: string): boolean {
  const name = tidy(fileName)
  const forms = [bracketed.toLowerCase().trim(), tidy(bracketed)].filter(Boolean)
  return name !== '' && forms.some((form) => form.includes(name) || name.includes(form))
}

const bracketed = /\[([^\]]{2,80})\]/g

/** The sources with those first that the answer names. */
export function orderCitedSources(groups: SourceGroup[], answer: string): SourceGroup[] {
  if (!answer) return groups
  const said = [...answer.matchAll(bracketed)].map(([, words = '']) => words)
  const text = answer.toLowerCase()
  const marked = groups.map((group) => {
    const name = tidy(group.fileName)
    const cited = said.some((words) => names(words, group.fileName)) || (name.length >= 5 && text.includes(name))
    return { ...group, cited }
  })
  return [...marked.filter(({ cited }) => cited), ...marked.filter(({ cited }) => !cited)]
}

/** The sources that a name in brackets stands for: the one that is called just so, else all that fit. */
function namedBy(groups: SourceGroup[], words: string): SourceGroup[] {
  const fitting = groups.filter(({ fileName }) => names(words, fileName))
  const exact = fitting.filter(({ fileName }) => tidy(fileName) === tidy(words))
  return exact.length > 0 ? exact.slice(0, 1) : fitting
}

/**
 * The sources of an answer, numbered in the order in which it names them, and its text with these numbers as links in place
 * of the names. A number never changes while the answer is written.
 */
export function numberSources(passages: Passage[], answer: string): { text: string; sources: SourceGroup[] } {
  const groups = orderCitedSources(groupSources(passages), answer)
  const numbered: SourceGroup[] = []
  const numberOf = (group: SourceGroup) => {
    if (!numbered.includes(group)) numbered.push(group)
    return numbered.indexOf(group) + 1
  }
  const text = answer.replace(/(?<!\\)\[([^\]\n]{2,80})\](?!\()/g, (whole, words: string) => {
    const links = namedBy(groups, words).map((group) => `[${numberOf(group)}](source:${numberOf(group)})`)
    return links.join(' ') || whole
  })
  return { text, sources: [...numbered, ...groups.filter((group) => !numbered.includes(group))] }
}

/** How a source is called, and the page of the wiki that it is, if any. */
export function sourceDisplayInfo(fileName: string, sourceUrl: string, entityId: string | undefined, position: number) {
  const pageId = /\/knowledge\/([0-9a-f-]+)/i.exec(sourceUrl)?.[1] ?? (entityId || null)
  const ownName = fileName && !isId(fileName) ? fileName : ''
  const last = sourceUrl.split(/[?#]/)[0]?.split('/').findLast(Boolean)
  const name = unescaped(ownName || last || `Document ${position + 1}`)
    .replace(/[_-]/g, ' ')
    .replace(/\.[^.\s]*$/, '')
  return {
    pageId,
    displayName: name.charAt(0).toUpperCase() + name.slice(1),
    isKnowledgePage: pageId !== null,
  }
}
