import offered from '~/locales/offered.json'
import { translations } from '~/packages/core/translations'
import { languageOfTag } from './formats'
import { matchLanguage } from './matchLanguage'

/** The language closest to what somebody wishes, such as "nb-NO" or what their browser sends: "de-AT,en;q=0.5". */
export const languageFor = (wishes: string | null | undefined, languages = offered.application): string =>
  matchLanguage(wishes?.split(',').map((wish) => wish.replace(/;.*/, '').trim()) ?? [], languages) ?? 'en'

/** The same for mails and papers. They have one language from head to foot, so only those count in which all of them is written. */
export const letterLanguageFor = (wishes: string | null | undefined): string => languageFor(wishes, offered.letters)

/** In which a customer can be written to. */
export const letterLanguages = (): string[] => ['en', ...offered.letters]

/** In which a customer is written to from a page: theirs, where it is known, else that of whoever writes. */
export const languageOfReader = (own: string | null | undefined): string =>
  letterLanguageFor(own || languageOfTag(translations.language))
