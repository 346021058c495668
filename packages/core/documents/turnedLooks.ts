import { replaceElements, replaceTags } from '~/packages/core/markup/replaceMarkup'

const opposite: Record<string, string> = { left: 'right', right: 'left' }
const length = String.raw`([^\s;{}"'()!]{1,24})`
const fourLengths = new RegExp(String.raw`\b(margin|padding)( ?: ?)${length} ${length} ${length} ${length}`, 'g')

const turnedRules = (rules: string): string =>
  rules
    .replace(/\b(text-align|float)(\s*:\s*)(left|right)\b/g, (_, name: string, between: string, side: string) =>
      [name, between, opposite[side]].join(''),
    )
    .replace(
      /(?<![\w.#])((?:[a-z]+-){0,2})(left|right)((?:-[a-z]+)?\s*:)/g,
      (_, before: string, side: string, end: string) => [before, opposite[side], end].join(''),
    )
    .replace(fourLengths, '$1$2$3 $6 $5 $4')

/** A paper whose template was laid out from the left, for somebody who reads from the right: what names a side names the other one. */
export const turnedLooks = (html: string): string =>
  replaceTags(
    replaceElements(html, 'style', (attributes, rules) => `<style${attributes}>${turnedRules(rules)}</style>`),
    (tag) => (tag.includes('style=') ? turnedRules(tag) : tag),
  )
