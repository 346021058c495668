/** The names of all letters after each other, for the places of a refusal: `{{a}}`, `{{b}}`. */
export const placeName = (index: number) => `{{${String.fromCharCode(97 + index)}}}`

/** Names and numbers alone are the same in every language. Width and height are marked by the first letter of their words. */
export const hasWords = (words: string) => /\p{L}{2}|^[HW]$/u.test(words.replaceAll(/\{\{[^}]*\}\}|<[^>]*>/g, ''))

/** Codes and names of columns are none. */
export const isSentence = (words: string) =>
  /^[A-Z{“"].* /.test(words) && !/^[A-Z]+_[A-Z_]+/.test(words) && hasWords(words)
