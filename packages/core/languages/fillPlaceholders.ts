import { keepLatin } from './keepLatin'

const fromRight = /[\p{Script=Hebrew}\p{Script=Arabic}]/u

/**
 * Puts the values into the places of `{{name}}`, as they are. Of a value that is missing nothing is written. Where one ends with a
 * full stop, as "Inc." does, that is the end of the sentence as well.
 */
export function fillPlaceholders(text: string, values: Record<string, unknown>): string {
  const write = fromRight.test(text) ? keepLatin : String
  return text.replace(/\{\{(\w+)\}\}(\.(?!\.))?/g, (place, name: string, stop = '') => {
    if (!(name in values)) return place
    const value = [values[name]].join('')
    return write(value) + (/\.\u200f?$/.test(value) ? '' : stop)
  })
}
