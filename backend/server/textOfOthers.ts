import { Parser } from 'htmlparser2'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { textOf } from '~/packages/core/markup/textOf'

function signOf(entity: string): string {
  let sign = ''
  const parser = new Parser({ ontext: (part) => (sign += part) })
  parser.end(entity)
  return escapeMarkup(sign).replace(/\s/g, ' ')
}

/** What the markup of others says. They write letters by their names (`&uuml;`), which ours never does. */
export function textOfOthers(html: string): string {
  const signs = new Map<string, string>()
  return textOf(
    html.replace(/&(?:#\d{1,7}|#x[\da-f]{1,6}|[a-z][a-z\d]{1,31});/gi, (entity) => {
      const sign = signs.get(entity) ?? signOf(entity)
      signs.set(entity, sign)
      return sign
    }),
  )
}
