import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

export type TextRun = { text: string; bold?: boolean; italic?: boolean; link?: string }
/** A paragraph of a saved text. */
export type TextBlock = { children: TextRun[] }

/** The paragraphs of a saved text; none of those that are kept as plain words. */
export function blocksOf(content: Json | undefined): TextBlock[] {
  if (!Array.isArray(content)) return []
  return content.map((block) => {
    const { children } = jsonObject(block)
    const runs = Array.isArray(children) ? children : []
    return {
      children: runs.map((run) => {
        const { text, bold, italic, link } = jsonObject(run)
        return { text: jsonText(text), bold: bold === true, italic: italic === true, link: jsonText(link) || undefined }
      }),
    }
  })
}

export const plainTextOf = (blocks: TextBlock[]): string =>
  blocks.map(({ children }) => children.map(({ text }) => text).join('')).join('\n')
