import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** Markup that may be put into a page as it is. */
export type Html = { markup: string }

type Value = Html | Html[] | string | number | null | undefined | false

function toMarkup(value: Value): string {
  if (value === null || value === undefined || value === false) return ''
  if (Array.isArray(value)) return value.map(toMarkup).join('')
  if (typeof value === 'object') return value.markup
  return escapeMarkup(String(value))
}

/** Writes markup; every value that is not markup itself is shown as the text that it is. */
export function html(parts: TemplateStringsArray, ...values: Value[]): Html {
  return { markup: String.raw({ raw: parts }, ...values.map(toMarkup)) }
}
