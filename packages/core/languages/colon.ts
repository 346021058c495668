import { translations } from '~/packages/core/translations'
import { languageOfTag } from './formats'

const ownColons: Record<string, string | undefined> = { fr: '\u00A0: ', ja: '：', zh: '：' }

/** What stands between a name and what is told of it: on the page, or for whoever reads a letter. */
export const colon = (language = translations.language): string => ownColons[languageOfTag(language)] ?? ': '
