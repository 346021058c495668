/** The attributes of each tag of a kind. Strangers write these pages: no pattern here looks at a place twice. */
export function tagsOf(html: string, tag: string): Record<string, string>[] {
  return [...html.matchAll(new RegExp(`<${tag}\\b([^<>]*)>`, 'gi'))].map(([, inside = '']) =>
    Object.fromEntries(
      [...inside.matchAll(/(?<![\w:-])([\w:-]+)\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s>]+))/g)].map(
        ([, name = '', double, single, bare]) => [name.toLowerCase(), double ?? single ?? bare ?? ''],
      ),
    ),
  )
}

/** The elements of a kind: their attributes as they are written, and what they hold. */
export function elementsOf(html: string, tag: string): { attributes: string; inside: string }[] {
  const opening = new RegExp(`<${tag}\\b([^<>]*)>`, 'gi')
  const closing = new RegExp(`</${tag}\\b`, 'gi')
  const found = []
  for (let start = opening.exec(html); start; start = opening.exec(html)) {
    closing.lastIndex = opening.lastIndex
    const end = closing.exec(html)
    if (!end) break
    found.push({ attributes: start[1] ?? '', inside: html.slice(opening.lastIndex, end.index) })
    opening.lastIndex = closing.lastIndex
  }
  return found
}
