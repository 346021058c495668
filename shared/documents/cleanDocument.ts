import createPurifier from 'dompurify'

/**
 * A document as it may stand in a window of the application. Templates are written by people: their scripts would run
 * there with the rights of whoever prints.
 */
export function cleanDocument(html: string): {
  title: string
  language: string
  head: string
  body: HTMLElement
} {
  const parsed = new DOMParser().parseFromString(html, 'text/html')
  const { title } = parsed
  const styles = [...parsed.head.querySelectorAll('style')].map((style) => style.outerHTML).join('')
  const clean = createPurifier(window).sanitize(parsed.body, {
    USE_PROFILES: { html: true, svg: true },
    FORCE_BODY: true,
    IN_PLACE: true,
    ADD_ATTR: ['data-orientation', 'target'],
  })
  const language = parsed.documentElement.lang || 'en'
  return { title, language, head: `<meta charset="utf-8">${styles}`, body: clean as unknown as HTMLElement }
}
