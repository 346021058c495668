import { languageWritten } from '~/packages/core/languages/languageWritten'

/** What sounds as if somebody was thinking, and is a word in these languages: "um 10 Uhr", "em casa". */
const words: Record<string, RegExp | undefined> = { ca: /^em$/i, de: /^um$/i, pt: /^[eu]m$/i, vi: /^[eu]m$/i }

export const isWordIn = (language: string, sound: string): boolean => words[language]?.test(sound) === true

/** The language of somebody who may have thought aloud: whoever says "um" often speaks no Portuguese for that. */
export const languageSpoken = (transcript: string): string =>
  languageWritten(transcript.replaceAll(/(?<!\p{L})[eu]m(?!\p{L})/giu, ' '))
