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

/** Fields of a text that stand nowhere in it. */
export const withoutPlace = (fields: EnvelopeField[], html: string | null): EnvelopeField[] =>
  fields.filter(({ id, placementMode }) => placementMode === 'inline' && !html?.includes(`data-field="${id}"`))

/** The text with a place at its end for each of these fields. */
export const withPlaces = (html: string | null, fields: EnvelopeField[]): string =>
  (html ?? '') + fields.map(({ id }) => `<p><span data-field="${id}"></span></p>`).join('')
