/** The field of the composer holds plain text and, for people and channels, names that cannot be broken. */

const mention = /([@#])\[([^\]]*)\]\(((?:group:)?[0-9a-f-]{36})\)/g

export type Named = { sign: string; name: string; id: string }

export function chipOf({ sign, name, id }: Named): HTMLElement {
  const chip = document.createElement('span')
  chip.contentEditable = 'false'
  chip.dataset.mention = `${sign}[${name}](${id})`
  chip.className = 'rounded-xs bg-primary-soft px-0.5 font-medium text-primary-text'
  chip.textContent = `${sign}${name}`
  return chip
}

/** The text of a field as it is stored. */
export function readField(field: Node): string {
  let text = ''
  for (const node of field.childNodes) {
    if (node instanceof Text) text += node.data
    else if (!(node instanceof HTMLElement)) continue
    else if (node.dataset.mention) text += node.dataset.mention
    else if (node.tagName === 'BR') text += '\n'
    else if (/^(DIV|P)$/.test(node.tagName)) {
      const isEmpty = node.childNodes.length === 1 && node.firstChild?.nodeName === 'BR'
      text += (node.previousSibling ? '\n' : '') + (isEmpty ? '' : readField(node))
    } else text += readField(node)
  }
  return text.replaceAll('\u00a0', ' ')
}

export function fillField(field: HTMLElement, content: string): void {
  const parts: (string | Node)[] = []
  let end = 0
  for (const match of content.matchAll(mention)) {
    const [all, sign = '', name = '', id = ''] = match
    parts.push(content.slice(end, match.index), chipOf({ sign, name, id }))
    end = match.index + all.length
  }
  field.replaceChildren(...parts, content.slice(end))
  field.normalize()
}

/** Writes at the caret as if it were typed, so that it can be undone. */
export const typeText = (text: string): void => void document.execCommand('insertText', false, text)

function selectBack(length: number): void {
  const selection = getSelection()
  for (let letter = 0; letter < length; letter++) selection?.modify('extend', 'backward', 'character')
}

/** Puts text or a name in the place of the last letters before the caret. */
export function replaceTyped(length: number, by: string | Named): void {
  selectBack(length)
  if (typeof by === 'string') typeText(by)
  else document.execCommand('insertHTML', false, `${chipOf(by).outerHTML}&nbsp;`)
}

/** Sets marks around what is selected, or the caret between them. */
export function wrapSelection(before: string, after = before): void {
  const selection = getSelection()
  const text = selection?.toString() ?? ''
  typeText(before + text + after)
  if (!text) for (const _ of after) selection?.modify('move', 'backward', 'character')
}

export function caretToEnd(field: HTMLElement): void {
  field.focus()
  getSelection()?.selectAllChildren(field)
  getSelection()?.collapseToEnd()
}

const looksLikeLog =
  /^(\s*[{}[\]<]|.*[;{}]\s*$|\s*(at |import |const |def |\$ )|.*\b(INFO|WARN|ERROR|DEBUG)\b|\d{2}:\d{2}|\d{4}-\d{2}-\d{2})/

/** Pasted lines of code or of a log, which keep their form; nothing for all other text. */
export function codeOf(text: string): string | undefined {
  const lines = text.replaceAll('\r\n', '\n').trimEnd().split('\n')
  const isCode =
    lines.length > 3 &&
    !text.includes('```') &&
    lines.filter((line) => looksLikeLog.test(line)).length > lines.length / 2
  return isCode ? `\`\`\`\n${lines.join('\n')}\n\`\`\`\n` : undefined
}
