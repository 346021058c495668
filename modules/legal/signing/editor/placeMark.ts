import type { EnvelopeField } from '~/packages/core/signing/envelopeFields'

/** Puts the mark of a field where the point is; at the end of the text where that lies beside it. Nothing ever stands within a mark. */
export function placeMark(article: HTMLElement, mark: HTMLElement, range: Range | undefined): void {
  const { startContainer: node } = range ?? {}
  const element = node instanceof Element ? node : node?.parentElement
  const other = element?.closest('[data-field]')
  const end = article.lastElementChild
  if (other && article.contains(other)) other.after(mark)
  else if (range && node !== article && article.contains(range.startContainer)) range.insertNode(mark)
  else if (end?.matches('[data-field]')) end.after(mark)
  else (end ?? article).append(mark)
}

/** On which people write by hand, as in "Name: ________". */
const line = '(?:_{3,}|[.]{4,}|…{2,})'

/** Where a field goes that is put at this place of a text: on the line to write on that is there or that it names, else behind the word. */
export function placeOfField(text: string, at: number): number {
  const wordEnd = at + (/^\S*/.exec(text.slice(at))?.[0].length ?? 0)
  const isNamed = (start: number) =>
    !text.slice(wordEnd, start).trim() || /^[^.:;!?_]*:\s*$/.test(text.slice(at, start))
  const isMeant = (start: number, end: number) => (start > at ? isNamed(start) : end >= at || !text.slice(end).trim())
  const found = [...text.matchAll(new RegExp(line, 'g'))].find((one) => isMeant(one.index, one.index + one[0].length))
  return found?.index ?? (at && wordEnd)
}

/** The text in which a field has taken the place of the line that it was put on. */
export const withoutLine = (html: string, id: string): string =>
  html.replace(new RegExp(`(data-field="${id}"[^>]*></span>)${line}`), '$1')

/** Fields of a text that stand nowhere in it. */
export const withoutPlace = (fields: EnvelopeField[], html: string | null): EnvelopeField[] =>
  fields.filter(({ id, placementMode }) => placementMode === 'inline' && !html?.includes(`data-field="${id}"`))

/** The text with a place at its end for each of these fields. */
export const withPlaces = (html: string | null, fields: EnvelopeField[]): string =>
  (html ?? '') + fields.map(({ id }) => `<p><span data-field="${id}"></span></p>`).join('')
