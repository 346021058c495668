/** How a comment names a person: "@[Freya Holm](id)". */
const mention = /@\[([^\]\n]+)\]\(([0-9a-f-]{36})\)/g

const chipClass = 'rounded-xs bg-primary-soft px-0.5 font-medium text-primary-text'

export function mentionChip(name: string, id: string): HTMLElement {
  const chip = document.createElement('span')
  chip.dataset.mention = id
  chip.contentEditable = 'false'
  chip.className = chipClass
  chip.textContent = `@${name}`
  return chip
}

/** Fills a field with a text, in which each person named becomes a chip. */
export function renderMentions(field: HTMLElement, text: string): void {
  field.replaceChildren()
  text.split('\n').forEach((line, index) => {
    if (index > 0) field.append(document.createElement('br'))
    let at = 0
    for (const found of line.matchAll(mention)) {
      field.append(line.slice(at, found.index), mentionChip(found[1] ?? '', found[2] ?? ''))
      at = found.index + found[0].length
    }
    field.append(line.slice(at))
  })
}

/** The text of such a field as it is stored. Browsers part lines by elements of their own. */
export function readMentions(field: Node): string {
  let text = ''
  for (const node of field.childNodes) {
    if (node instanceof Text) text += node.data
    else if (!(node instanceof HTMLElement)) continue
    else if (node.dataset.mention) text += `@[${node.textContent?.slice(1)}](${node.dataset.mention})`
    else if (node.localName === 'br') text += '\n'
    else text += `${text && !text.endsWith('\n') ? '\n' : ''}${readMentions(node)}`
  }
  return text.replaceAll('\u00A0', ' ')
}

/** As links, which the page draws as people. */
export const mentionsAsLinks = (text: string): string => text.replace(mention, '[@$1](person:$2)')

/** The pieces of a text: what somebody typed, and the people named in it. */
export function splitMentions(text: string): (string | { name: string; id: string })[] {
  const pieces: (string | { name: string; id: string })[] = []
  let at = 0
  for (const found of text.matchAll(mention)) {
    pieces.push(text.slice(at, found.index), { name: found[1] ?? '', id: found[2] ?? '' })
    at = found.index + found[0].length
  }
  return [...pieces, text.slice(at)].filter((piece) => piece !== '')
}

export const mentionedIn = (text: string): { userId: string }[] =>
  splitMentions(text).flatMap((piece) => (typeof piece === 'string' ? [] : { userId: piece.id }))
