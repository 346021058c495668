import { translations } from '~/packages/core/translations'

const angled = ['«', '»'] as const
const raised = ['”', '”'] as const
const low = ['„', '“'] as const
const lowAndRaised = ['„', '”'] as const

/** The marks around names, as the texts of each language have them. The others write “…”. */
const marks: Record<string, readonly [string, string] | undefined> = {
  ar: angled,
  ca: angled,
  da: raised,
  de: low,
  el: angled,
  es: angled,
  fi: raised,
  fr: ['«\u00a0', '\u00a0»'],
  he: ['״', '״'],
  it: angled,
  ja: ['「', '」'],
  nl: lowAndRaised,
  no: angled,
  pl: lowAndRaised,
  ru: angled,
  sk: low,
  sl: ['»', '«'],
  sr: lowAndRaised,
  sv: raised,
}

/** A name or somebody's words within a sentence: “Opening”, „Opening”, «Opening». */
export function quoted(words: string, language = translations.language): string {
  const [before, after] = marks[language.split('-')[0] ?? ''] ?? ['“', '”']
  return before + words + after
}
