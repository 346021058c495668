/** What markup says, with its paragraphs and lines. */
export function htmlToText(html: string): string {
  const lines = html.replace(/<br\s*\/?>/gi, '\n').replace(/<\/(p|div|h\d|li|blockquote|tr|pre)>/gi, '$&\n')
  const { body } = new DOMParser().parseFromString(lines, 'text/html')
  for (const element of body.querySelectorAll('style, script')) element.remove()
  return (body.textContent ?? '').replace(/\n{3,}/g, '\n\n').trim()
}
