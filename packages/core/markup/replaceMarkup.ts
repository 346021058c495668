// Strangers write markup: each place is looked at once, also where something never ends.

/** The words and, as every second part, the tags and comments between them. What begins like one and never ends are words. */
export function splitAtTags(html: string): string[] {
  const parts: string[] = []
  const lastComment = html.lastIndexOf('-->')
  let from = 0
  for (let start = html.indexOf('<'); start >= 0; start = html.indexOf('<', Math.max(from, start + 1))) {
    if (!/[a-z!/?]/i.test(html.charAt(start + 1))) continue
    const isComment = start + 4 <= lastComment && html.startsWith('<!--', start)
    const end = isComment ? html.indexOf('-->', start + 4) + 3 : html.indexOf('>', start) + 1
    if (end === 0) break
    parts.push(html.slice(from, start), html.slice(start, end))
    from = end
  }
  return [...parts, html.slice(from)]
}

/** Writes something else in place of each tag and comment. */
export const replaceTags = (html: string, write: (tag: string) => string): string =>
  splitAtTags(html)
    .map((part, place) => (place % 2 === 0 ? part : write(part)))
    .join('')

/** Writes something else in place of each element of a kind; undefined leaves it as it is. */
export function replaceElements(
  html: string,
  name: string,
  write: (attributes: string, inside: string) => string | undefined,
): string {
  const [opening, closing] = [new RegExp(`<${name}\\b`, 'gi'), new RegExp(`</${name}>`, 'gi')]
  const pieces: string[] = []
  let from = 0
  for (let start = opening.exec(html); start; start = opening.exec(html)) {
    const begin = html.indexOf('>', opening.lastIndex) + 1
    closing.lastIndex = begin
    const end = begin > 0 && closing.exec(html)
    if (!end) break
    const written = write(html.slice(opening.lastIndex, begin - 1), html.slice(begin, end.index))
    if (written !== undefined) {
      pieces.push(html.slice(from, start.index), written)
      from = closing.lastIndex
    }
    opening.lastIndex = closing.lastIndex
  }
  return [...pieces, html.slice(from)].join('')
}

/** Writes something else in place of two marks and what stands between them. */
export function replaceMarked(text: string, [start, end]: [string, string], write: (inside: string) => string): string {
  const [before = '', ...parts] = text.split(start)
  const written = parts.map((part) => {
    const at = part.indexOf(end)
    return at < 0 ? start + part : write(part.slice(0, at)) + part.slice(at + end.length)
  })
  return before + written.join('')
}
