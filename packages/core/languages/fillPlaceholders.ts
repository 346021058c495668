import { keepFromRight, keepLatin } from './keepLatin'

const fromRight = /[\p{Script=Hebrew}\p{Script=Arabic}]/u

/** Keeps a value whole among the words of a sentence. Where there are none the page says in which order it is read. */
function writerIn(sentence: string): (value: string) => string {
  if (fromRight.test(sentence)) return keepLatin
  return (value) => (/\p{L}/u.test(sentence.replaceAll(/\{\{\w+\}\}/g, '')) ? keepFromRight(value) : value)
}

/**
 * Puts the values into the places of `{{name}}`, as they are. Of a value that is missing nothing is written. Where one ends with a
 * full stop, as "Inc." does, that is the end of the sentence as well. A piece of a sentence comes with the whole of it.
 */
export function fillPlaceholders(text: string, values: Record<string, unknown>, sentence = text): string {
  const write = writerIn(sentence)
  return text.replace(/\{\{(\w+)\}\}(\.(?!\.))?/g, (place, name: string, stop = '') => {
    if (!(name in values)) return place
    const value = [values[name]].join('')
    return write(value) + (/\.\u200f?$/.test(value) ? '' : stop)
  })
}
