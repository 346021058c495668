/** The paragraphs of a slide or document of an office program, without the empty ones. */
export function paragraphsOf(markup: string, most = 20): string[] {
  const xml = new DOMParser().parseFromString(markup, 'application/xml')
  const named = (parent: Document | Element, name: string) => [...parent.getElementsByTagNameNS('*', name)]
  const texts = named(xml, 'p').map((paragraph) =>
    named(paragraph, 't')
      .map((run) => run.textContent ?? '')
      .join('')
      .trim(),
  )
  return texts.filter(Boolean).slice(0, most)
}
