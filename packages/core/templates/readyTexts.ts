import { wordKey } from '~/packages/core/automations/wordKey'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { Translate } from '~/packages/core/translations'

/** Says in another language what a template of the platform says in English. Words that it doesn't know stay. */
export type SayReady = (words: string) => string

const company = '{{brand.name}}'

/** By which name all languages know a text of such a template; nothing for what says nothing, such as a price or an address. */
export function readyText(words: string): { key: string; english: string; number?: string } | undefined {
  const plain = words.replaceAll(/\s+/g, ' ').trim()
  const [, counted, number] = /^(\p{L}+) (\d)$/u.exec(plain) ?? []
  const english = counted ? `${counted} {{number}}` : plain.replaceAll(company, '{{name}}')
  // Rules for looks stand among the markup, too.
  const isText = !/^:|^\S+\.\w+$/.test(english) && /\p{L}{2}/u.test(english.replaceAll(/\{\{[^{}]*\}\}/g, ''))
  return isText ? { key: wordKey(english), english, number } : undefined
}

export const sayReady =
  (t: Translate): SayReady =>
  (words) => {
    const text = readyText(words)
    if (!text) return words
    const { key, english, number } = text
    const said = t(`ready:${key}`, english, { name: company, number })
    const [before, after] = [words.length - words.trimStart().length, words.trimEnd().length]
    return said === words.replaceAll(/\s+/g, ' ').trim() ? words : words.slice(0, before) + said + words.slice(after)
  }

/** Markup with each of its texts in other words. */
export const markupSaid = (markup: string, say: SayReady): string =>
  markup.replaceAll(/>([^<>]+)/g, (whole, text: string) => {
    const words = text.replaceAll('&amp;', '&')
    const said = say(words)
    return said === words ? whole : `>${escapeMarkup(said)}`
  })

const drawing = 'data:image/svg+xml,'

/** The same for a picture that is drawn in its own address. */
export const pictureSaid = (address: string, say: SayReady): string =>
  address.startsWith(drawing)
    ? drawing + encodeURIComponent(markupSaid(decodeURIComponent(address.slice(drawing.length)), say))
    : address
