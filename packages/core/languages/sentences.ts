/** The sentences of a text. They end with marks of their own in Arabic, Urdu, Hindi and East Asia. */
export const sentencesOf = (text: string): string[] => text.trim().split(/(?<=[.!?…؟۔।。！？]["’”)]?)\s+/u)

export const endsSentence = (text: string): boolean => /[.!?…؟۔।。！？]$/u.test(text)

export const isQuestion = (sentence: string): boolean => /[?؟？]["’”)]?$/u.test(sentence)
