/**
 * The sentences of a text. They end with marks of their own in Arabic, Urdu, Hindi and East Asia, where no blank follows. What
 * is quoted there goes on behind its bracket.
 */
export const sentencesOf = (text: string): string[] =>
  text.trim().split(/(?<=[.!?…؟۔।。！？]["’”)]?)\s+|(?<=[。！？])(?![。！？…"’”)）」』\s])/u)

export const endsSentence = (text: string): boolean => /[.!?…؟۔।。！？]$/u.test(text)

export const isQuestion = (sentence: string): boolean => /[?؟？]["’”)]?$/u.test(sentence)
