const withoutSpaces = /[\u0e00-\u0eff\u1000-\u109f\u1780-\u17ff\u3040-\u30ff\u3400-\u9fff\uf900-\ufaff]/
const wholeWords = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}ー]/gu

/** Whether a text is mostly in a script that has no spaces between words. */
export const isWithoutSpaces = (text: string): boolean =>
  text.length > 0 && Array.from(text).filter((sign) => withoutSpaces.test(sign)).length * 2 > text.length

let words: Intl.Segmenter | undefined

/** How many words a text has. Chinese and Japanese signs count one by one, as in every program; Thai words are told apart by a dictionary. */
export function wordsIn(text: string): number {
  const parts = text.split(/\s+/).filter(Boolean)
  if (!withoutSpaces.test(text)) return parts.length
  const signs = text.match(wholeWords)?.length ?? 0
  words ??= new Intl.Segmenter('th', { granularity: 'word' })
  const others = Array.from(words.segment(text.replace(wholeWords, ' '))).filter(({ isWordLike }) => isWordLike)
  return signs + others.length
}

/** As many words as take the same time to say: in that of one people say more than two signs. */
export const spokenWordsIn = (text: string): number =>
  Math.round(wordsIn(text) - (text.match(wholeWords)?.length ?? 0) * 0.6)
