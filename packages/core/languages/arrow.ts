import { translations } from '~/packages/core/translations'
import { directionOf } from './directionOf'
import { languageOfTag } from './formats'

/** Between what was and what is now, or what leads to what: it points where the page is read to. */
export const arrow = (language = translations.language): string =>
  directionOf(languageOfTag(language)) === 'rtl' ? '←' : '→'
