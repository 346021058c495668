import { wordsIn } from '~/packages/core/documents/wordsIn'
import { DOMSerializer, type Node } from '@tiptap/pm/model'
import { translations } from '~/packages/core/translations'

/** Blocks never change: a changed text has new ones in their place. */
const written = new WeakMap<Node, string>()
/** In which nothing loads. One serves all blocks: making it takes longer than writing them. */
let page: Document | undefined

function writeBlock(block: Node): string {
  const known = written.get(block)
  if (known !== undefined) return known
  page ??= document.implementation.createHTMLDocument('')
  const html = page.createElement('div')
  html.append(DOMSerializer.fromSchema(block.type.schema).serializeNode(block, { document: page }))
  written.set(block, html.innerHTML)
  return html.innerHTML
}

/** The opening tag of a section, with what it sets itself. */
function openingOf(section: Node): string {
  const empty = DOMSerializer.fromSchema(section.type.schema).serializeNode(section.copy())
  return empty instanceof Element ? empty.outerHTML.replace(/<\/section>$/, '') : '<section>'
}

/** The text as it is stored, with its pieces joined. After a change only the changed blocks are written again. */
export function writeText(doc: Node): string {
  const parts: string[] = []
  for (const section of doc.children) {
    if (!section.attrs.continues || parts.length === 0) {
      if (parts.length > 0) parts.push('</section>')
      parts.push(openingOf(section))
    }
    for (const block of section.children) parts.push(writeBlock(block))
  }
  parts.push('</section>')
  return parts.join('')
}

const counted = new WeakMap<Node, number>()

/** How many words there are. Only blocks that changed are counted again. */
export function countWordsOf(node: Node): number {
  const known = counted.get(node)
  if (known !== undefined) return known
  const count = node.isTextblock
    ? wordsIn(node.textBetween(0, node.content.size, ' ', ' '))
    : node.children.reduce((sum, child) => sum + countWordsOf(child), 0)
  counted.set(node, count)
  return count
}

const longestTitle = 120

const hasField = (line: Node) => line.children.some(({ type }) => type.name === 'mergeTag')

/** The first line that says anything, as the name of a document that has none of its own. "Dear …," says nothing without its field. */
export function firstLineOf(doc: Node): string {
  let line = ''
  let isLetter = false
  doc.descendants((node) => {
    if (line) return false
    if (node.isTextblock && hasField(node)) isLetter = true
    else if (node.isTextblock) line = node.textContent.replace(/\s+/g, ' ').trim()
    return !node.isTextblock
  })
  if (!line && isLetter) return translations.t('editor:merge.letter', 'Letter')
  return line.length > longestTitle ? `${line.slice(0, longestTitle).trimEnd()}…` : line
}
