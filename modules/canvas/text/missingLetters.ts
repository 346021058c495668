import { shownFamily, withoutTag } from '~/packages/core/documents/fontNames'
import { fontFamiliesOf } from '~/packages/core/documents/webFonts'
import { translations } from '~/packages/core/translations'
import { hasLetters } from '~/shared/fonts/fontLoading'
import { showToast } from '~/shared/ui/showToast'

const told = new Set<string>()

/** Whether a typeface shows all of a text itself, as one that came with a file need not. */
export const isWhole = (family: string, words: string): boolean =>
  withoutTag(family) === family || Array.from(words.replaceAll(/\s/g, '')).every((letter) => hasLetters(family, letter))

/** Files bring only those letters of a typeface that they show. Whoever types another one at the caret is told so once. */
export function tellMissingLetters(typed: string): void {
  const holder = getSelection()?.anchorNode?.parentElement
  const [family = ''] = (holder && fontFamiliesOf(getComputedStyle(holder).fontFamily)) ?? []
  if (told.has(family) || isWhole(family, typed)) return
  told.add(family)
  const title = translations.t(
    'editor:fonts.partly',
    'The file had only some letters of {{name}}. Another font is used for the others',
    { name: shownFamily(family) },
  )
  showToast({ kind: 'info', title, duration: 10_000 })
}
