/*
 * Supplies the languages to choose from, with flags and the likely ones in front, and keeps the
 * last few targets in local storage.
 */
import { languageOptions } from '~/packages/core/languages/languageOptions'
import { localText, readJson } from '~/packages/db/textStore'

export type Language = { code: string; flag: string; label: string }

/** Where most people speak it, for a small sign before its name. */
const countries: Record<string, string> = {
  ar: 'SA',
  ca: 'AD',
  cs: 'CZ',
  da: 'DK',
  el: 'GR',
  en: 'GB',
  et: 'EE',
  he: 'IL',
  hi: 'IN',
  ja: 'JP',
  ko: 'KR',
  sl: 'SI',
  sr: 'RS',
  sv: 'SE',
  uk: 'UA',
  vi: 'VN',
  zh: 'CN',
}

function flagOf(code: string): string {
  // Codes outside the table serve as their own country: "de" gives "DE".
  const country = countries[code] ?? code.toUpperCase()
  // Shifts A to Z onto the regional indicator symbols, two of which show as a flag: "D" is 68 - 65
  // = 3 places after the first.
  return String.fromCodePoint(...Array.from(country, (letter) => 0x1f1e6 + letter.charCodeAt(0) - 65))
}

/** All languages, those that somebody is likely to mean first. */
export function designLanguages(language: string, likely: string[]): Language[] {
  const all = languageOptions(language).map(({ value, label }) => ({ code: value, flag: flagOf(value), label }))
  const first = [...new Set(likely.map((code) => code.split('-')[0]))].flatMap(
    (code) => all.find((one) => one.code === code) ?? [],
  )
  return [...first, ...all.filter((one) => !first.includes(one))]
}

const storedKey = 'zorvex:translated-into'
const mostRecent = 3

export const recentLanguages = (): string[] => {
  // Stored text may hold anything, so non-arrays give an empty list and non-strings are dropped.
  const found = readJson<unknown>(localText.get(storedKey))
  return Array.isArray(found)
    ? found.filter((code): code is string => typeof code === 'string').slice(0, mostRecent)
    : []
}

/**
 * Moves a repeated code to the front: "sv" after de, fr, sv gives sv, de, fr.
 */
export const rememberLanguage = (code: string): void =>
  void localText.set(
    storedKey,
    JSON.stringify([code, ...recentLanguages().filter((one) => one !== code)].slice(0, mostRecent)),
  )
