const beginning = /^(?:[^\p{L}]+(?=\p{Script=Latin})|\+\d|\d+(?:[ -]\d+)+$)/u
const ending = /\p{Script=Latin}[^\p{L}]{0,9}[^\p{L}\p{N}]$/u

/** A sentence that only names something in Latin letters: what stands around the name is the sentence's own. */
const isOfSentence = /[\p{Script=Hebrew}\p{Script=Arabic}]/u
const openedBySentence = /^[«“„"]/
const closedBySentence = /[»”“"…:?!)\]]$/
const stopInBrackets = /(?<=\p{Script=Latin}\.)(?=[)\]])/gu

/** A Hebrew or Arabic name with its Latin one in brackets, as in "لؤلؤة (Lulwa W.L.L.)": the last full stop stays behind its letter. */
export const keepStops = (words: string): string =>
  isOfSentence.test(words) ? words.replace(stopInBrackets, '\u200e') : words

/**
 * A name or an address in Latin letters as it can stand among words that are read from the right: marks that nobody sees keep the
 * signs and numbers at its ends in their places, as in "1 Harbor Row", "Tidewell, Inc.", "+973 1712 3456" and "918 273 645"
 */
export function keepLatin(words: string): string {
  const isSentence = isOfSentence.test(words)
  const before = beginning.test(words) && !(isSentence && openedBySentence.test(words))
  const behind = ending.test(words) && !(isSentence && closedBySentence.test(words))
  return `${before ? '\u200e' : ''}${keepStops(words)}${behind ? '\u200e' : ''}`
}

const endsAtLeft = /[\p{Script=Hebrew}\p{Script=Arabic}][^\p{L}]{0,9}$/u

/** A name in Hebrew or Arabic among words that are read from the left: a mark keeps the numbers and signs behind it in their places. */
export const keepFromRight = (words: string): string => (endsAtLeft.test(words) ? `${words}\u200e` : words)
