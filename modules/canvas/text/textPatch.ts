import type { CanvasElement, ElementPatch } from '~/modules/create/services/page/element'
import type { TextRun } from '~/modules/create/services/page/textFields'

const cssNames: Partial<Record<keyof TextRun, string>> = {
  fill: 'color',
  fontFamily: 'font-family',
  fontSize: 'font-size',
  fontWeight: 'font-weight',
  fontStyle: 'font-style',
  textDecoration: 'text-decoration',
  letterSpacing: 'letter-spacing',
}

/** Takes a look out of the markup within a text, so that the text as a whole decides it. */
function withoutOwn(markup: string, properties: string[]): string {
  const template = document.createElement('template')
  template.innerHTML = markup
  for (const node of template.content.querySelectorAll<HTMLElement>('[style]')) {
    for (const property of properties) node.style.removeProperty(property)
    if (!node.getAttribute('style')) node.removeAttribute('style')
  }
  return template.innerHTML
}

/** A look for the whole of a text: it holds for every run, and replaces what single words had of their own. */
export function textPatch(element: CanvasElement, look: ElementPatch): ElementPatch {
  const { richText, content } = element
  const fields = (Object.keys(cssNames) as (keyof TextRun)[]).filter((field) => field in look)
  if (!fields.length) return look
  const own = Object.fromEntries(Object.entries(look).filter(([field]) => field in cssNames))
  return {
    ...look,
    ...(richText && {
      richText: withoutOwn(
        richText,
        fields.map((field) => cssNames[field] ?? ''),
      ),
    }),
    ...(Array.isArray(content) && { content: content.map((run) => ({ ...run, ...own })) }),
  }
}
