import { inCoins, keepSign } from '~/packages/core/coins'
import { translations, type Translate } from '~/packages/core/translations'
import { storedFormats, tagOf } from './formats'
import { letterLanguageFor } from './languageFor'

/** How a mail or a paper speaks to somebody outside: its words, which are named with their namespace, its sums and its days. */
export type Letter = {
  language: string
  /** By which the browser's formatters write in it. */
  tag: string
  t: Translate
  money: (amount: number, currency: string) => string
  /** "2026-05-14" */
  day: (date: string) => string
}

/** Of Spanish-speaking countries that write "1,250.50", as Spain and the others don't. */
const pointed = /^(?:CUP|DOP|GTQ|HNL|MXN|NIO|PAB|PEN|SVC)$/

/** By which the browser's formatters write in a language, whoever sends it from wherever. In English the day comes first, as in most countries. */
export const letterTag = (language: string, currency?: string | null): string => {
  // "CHF 14'800.00": who pays in francs or pesos reads the point and the comma of "14.800,00" the other way round.
  if (/^(?:de|it)$/.test(language) && currency === 'CHF') return `${language}-CH`
  if (language === 'es' && pointed.test(currency ?? '')) return 'es-419'
  return language === 'en' ? 'en-GB' : tagOf(language)
}

/**
 * In the browser the texts have to be here, see `textsHere`. `home` is the country of the company that writes: in the United States the
 * month comes first, as it does on its papers.
 */
export function letterIn(wishes: string | null | undefined, home = storedFormats().country): Letter {
  const language = letterLanguageFor(wishes)
  const tag = language === 'en' && home === 'US' ? 'en-US' : letterTag(language)
  const days = new Intl.DateTimeFormat(tag, { dateStyle: 'long', timeZone: 'UTC' })
  return {
    language,
    tag,
    t: translations.writeIn(language),
    money: (amount, currency) =>
      keepSign(
        new Intl.NumberFormat(language === 'en' ? 'en' : letterTag(language, currency), inCoins(currency)).format(
          amount,
        ),
      ),
    day: (date) => days.format(new Date(`${date.slice(0, 10)}T00:00:00Z`)),
  }
}
