import { translations } from '~/packages/core/translations'
import { directionOf } from './directionOf'
import { languageOfTag } from './formats'
import { keepLatin } from './keepLatin'

/** A name as it stands alone on a page, also on one that is read from the right. */
export const inLine = (name: string): string =>
  directionOf(languageOfTag(translations.language)) === 'rtl' ? keepLatin(name) : name
