import { mostLevels, parseListLine } from '~/modules/chat/services/messageBlocks'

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

/** Texts name private channels by their id alone; `nameOf` knows those of the person. */
export function fillField(
  field: HTMLElement,
  content: string,
  nameOf?: (id: string) => string | null | undefined,
): void {
  const parts: (string | Node)[] = []
  let end = 0
  for (const match of content.matchAll(mention)) {
    const [all, sign = '', name = '', id = ''] = match
    parts.push(content.slice(end, match.index), chipOf({ sign, name: name || nameOf?.(id) || '🔒', id }))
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

/** Where the line of the caret begins: within its piece of text, or that of an earlier one before a name. */
function startOfLine(field: Node): { node: Text; offset: number } | undefined {
  const { anchorNode, anchorOffset = 0 } = getSelection() ?? {}
  let node: Node | null | undefined = anchorNode
  if (node === field) node = field.childNodes[Math.max(0, anchorOffset - 1)]
  let found: { node: Text; offset: number } | undefined
  for (; node; node = node.previousSibling) {
    if (!(node instanceof Text)) continue
    const before = node === anchorNode ? node.data.slice(0, anchorOffset) : node.data
    const offset = before.lastIndexOf('\n') + 1
    found = { node, offset }
    if (offset > 0) break
  }
  return found
}

const step = '  '

/** Moves the item of a list in which the caret stands one level in or out. False where it stands in no list. */
export function shiftListMarkerLevel(field: HTMLElement, change: 1 | -1): boolean {
  const start = startOfLine(field)
  const selection = getSelection()
  if (!start || !selection) return false
  const [line = ''] = start.node.data.slice(start.offset).split('\n')
  const item = parseListLine(`${line} -`)
  if (!item) return false
  const indent = /^\s*/.exec(line)?.[0].length ?? 0
  if (change === 1 ? item.level >= mostLevels : indent === 0) return true
  const { anchorNode, anchorOffset } = selection
  const removed = change === 1 ? 0 : Math.min(step.length, indent)
  selection.setBaseAndExtent(start.node, start.offset, start.node, start.offset + removed)
  if (change === 1) typeText(step)
  else document.execCommand('delete')
  const moved = change === 1 ? step.length : -removed
  if (anchorNode === start.node) selection.collapse(start.node, Math.max(start.offset, anchorOffset + moved))
  else if (anchorNode) selection.collapse(anchorNode, anchorOffset)
  return true
}

export const asCode = (text: string): string => `\`\`\`\n${text.trimEnd()}\n\`\`\`\n`
