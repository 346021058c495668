import { translations } from '~/packages/core/translations'
import { directionOf } from './directionOf'
import { languageOfTag } from './formats'
import { keepFromRight, keepLatin, keepStops } from './keepLatin'

/** A name as it stands alone or in a list on a page, whichever of them is read from the right. */
export const inLine = (name: string): string =>
  directionOf(languageOfTag(translations.language)) === 'rtl' ? keepLatin(name) : keepFromRight(keepStops(name))
