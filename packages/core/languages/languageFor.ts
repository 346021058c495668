import offered from '~/locales/offered.json'
import { translations } from '~/packages/core/translations'
import { languageOfTag } from './formats'
import { matchLanguage } from './matchLanguage'

/** The language closest to what somebody wishes, such as "nb-NO" or what their browser sends: "de-AT,en;q=0.5". */
export const languageFor = (wishes: string | null | undefined): string =>
  matchLanguage(wishes?.split(',').map((wish) => wish.replace(/;.*/, '').trim()) ?? [], offered.application) ?? 'en'

/** In which a customer is written to from a page: theirs, where it is known, else that of whoever writes. */
export const languageOfReader = (own: string | null | undefined): string =>
  languageFor(own || languageOfTag(translations.language))
