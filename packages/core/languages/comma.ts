import { translations } from '~/packages/core/translations'
import { languageOfTag } from './formats'

const ownCommas: Record<string, string | undefined> = { ar: '، ', ja: '、', zh: '、' }

/** What stands between words that are told beside each other: of the page, or of whoever reads a letter. */
export const comma = (language = translations.language): string => ownCommas[languageOfTag(language)] ?? ', '
