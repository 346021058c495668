import { keepLatin } from './keepLatin'

const fromRight = /[\p{Script=Hebrew}\p{Script=Arabic}]/u

/** Puts the values into the places of `{{name}}`, as they are. Of a value that is missing nothing is written. */
export function fillPlaceholders(text: string, values: Record<string, unknown>): string {
  const write = fromRight.test(text) ? keepLatin : String
  return text.replace(/\{\{(\w+)\}\}/g, (place, name: string) =>
    name in values ? write([values[name]].join('')) : place,
  )
}
