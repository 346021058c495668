/** What sounds as if somebody was thinking, and is a word in these languages: "um 10 Uhr", "em casa". */
const words: Record<string, RegExp | undefined> = { ca: /^em$/i, de: /^um$/i, pt: /^[eu]m$/i, vi: /^[eu]m$/i }

export const isWordIn = (language: string, sound: string): boolean => words[language]?.test(sound) === true
