/*
 * Puts the outcome of an import into words for the user. A file that could not be read gets one
 * sentence, returned to the caller. An import that worked but lost something shows a toast for
 * each kind of loss, and none when nothing was lost.
 */
import { missingText, wordProblemText } from '~/modules/exchange/services/word/wordProblems'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { type ImportLoss, type ImportProblem, mostPages } from './importedPages'

/** Why a file could not be read, in one sentence. */
export function importProblemText(problem: ImportProblem): string {
  const { t } = translations
  // The Record type demands a sentence for each problem, so a new kind of ImportProblem does not
  // compile until it has one here. The entries are functions, so only the chosen sentence is
  // translated.
  const why: Record<ImportProblem, () => string> = {
    empty: () => t('projects:import.empty', 'The file is empty.'),
    'too much': () =>
      t('projects:import.tooMuch', 'The file is too large for a browser. Split it, then import its parts.'),
    locked: () =>
      t('projects:import.locked', 'This PDF is password-protected. Save it without a password, then try again.'),
    broken: () => t('projects:import.broken', 'The file is damaged, or not what its name says.'),
    'too long': () =>
      t('projects:import.tooLong', 'It has more than {{count}} pages. Import it in parts.', { count: mostPages }),
    indd: () =>
      t(
        'projects:shared.inddImportIsNotSupportedDirectlyExportAs',
        'INDD import is not supported directly. Export as .idml (or .zip) and upload that file.',
      ),
    fig: () =>
      t('projects:import.fig', 'Only Figma itself reads such files. Choose “Figma” and paste the link to the file.'),
    psd: () =>
      t(
        'projects:import.psd',
        'This file opens in the photo editor. Choose it on the Create page, not inside a design.',
      ),
    // Word files have their own wording for these two, so it is kept in one place.
    old: () => wordProblemText('old'),
    'locked file': () => wordProblemText('locked'),
    'not stored': () => t('projects:import.notStored', 'Its images could not be stored. Try again in a moment.'),
  }
  return why[problem]()
}

/** What did not come as it was, told once all else is there. */
export function tellLoss({ patterns = 0, pictures = 0, missing = [], leftOut }: ImportLoss): void {
  // Read at each call, so that the texts and the list of names follow the language then in use.
  const { t, language } = translations
  const tell = (title: string) => showToast({ kind: 'info', title, duration: 10_000 })
  // The count picks the wording: 1 takes the singular default in English, 3 the plural one with
  // the number filled in.
  if (patterns > 0)
    tell(
      t('projects:import.simplified', {
        defaultValue_one: 'One pattern was imported as an image, so its parts cannot be edited',
        defaultValue_other: '{{count}} patterns were imported as images, so their parts cannot be edited',
        count: patterns,
      }),
    )
  if (pictures > 0)
    tell(
      t('editor:insertFile.leftOut', {
        defaultValue_one: 'An image from another site could not be included',
        defaultValue_other: '{{count}} images from other sites could not be included',
        count: pictures,
      }),
    )
  // missingText may have nothing to say even when leftOut is given, so its result is checked
  // before a toast appears.
  const lost = leftOut && missingText(leftOut)
  if (lost) tell(lost)
  // At most five names are listed, to keep the toast short, while the count that chooses between
  // singular and plural covers all of them. Two names are joined in the manner of the language, in
  // English as "a.tif and b.tif".
  if (missing.length > 0)
    tell(
      t('projects:import.missingPictures', {
        defaultValue_one: '{{names}} is not in the file. Its frame is empty.',
        defaultValue_other: '{{names}} are not in the file. Their frames are empty.',
        count: missing.length,
        names: new Intl.ListFormat(language).format(missing.slice(0, 5)),
      }),
    )
}
