import type { JSONContent } from '@tiptap/core'
import { DOMParser as TextParser, type Schema } from '@tiptap/pm/model'
import { nameBlocks } from '~/modules/documents/schema/blockIds'
import { flattenLists } from '~/modules/documents/schema/flattenLists'
import { documentContentToHtml } from '~/modules/documents/services/documentContent'
import { cutSections, normalizeDocumentTree } from './normalizeTree'

/** Markup as the tree of a document. It is read in a page of its own, where nothing loads and nothing runs. */
function parseMarkup(html: string, schema: Schema): JSONContent {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  flattenLists(body)
  // What was written here has no lines of its own: each tab and blank in it was typed.
  const preserveWhitespace = html.startsWith('<section')
  return TextParser.fromSchema(schema).parse(body, { preserveWhitespace }).toJSON()
}

/** What the editor shows of a stored text, which is markup, a list of blocks, or plain. */
export const readText = (content: string, schema: Schema): JSONContent =>
  nameBlocks(cutSections(normalizeDocumentTree(parseMarkup(documentContentToHtml(content).html, schema))))
