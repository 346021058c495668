import { unescapeMarkup } from '~/packages/core/escapeMarkup'
import { blocksOf, plainTextOf } from '~/packages/core/brand/savedText'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'

/** The words of a saved text, in whichever form it is kept. */
export function snippetText({ data }: { data: Json }): string {
  const { content, text, plainText, value, html } = jsonObject(data)
  if (Array.isArray(content)) return plainTextOf(blocksOf(content)).trim()
  if (typeof content === 'string') return content.trim()
  if (typeof content === 'object' && content !== null) return plainTextOf(blocksOf([content])).trim()
  const plain = [text, plainText, value].find((one) => typeof one === 'string')
  if (typeof plain === 'string') return plain.trim()
  return typeof html === 'string'
    ? unescapeMarkup(html.replaceAll(/<[^>]*>/g, '').replaceAll(/&nbsp;/gi, ' ')).trim()
    : ''
}
