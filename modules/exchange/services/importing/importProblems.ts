import { wordProblemText } from '~/modules/exchange/services/word/wordProblems'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { type ImportProblem, mostPages } from './importedPages'

/** Why a file could not be read, in one sentence. */
export function importProblemText(problem: ImportProblem): string {
  const { t } = translations
  const why: Record<ImportProblem, () => string> = {
    empty: () => t('projects:import.empty', 'The file is empty.'),
    'too much': () => t('projects:import.tooMuch', 'The file unpacks to more than a browser can hold.'),
    locked: () =>
      t('projects:import.locked', 'This PDF is password-protected. Save it without a password, then try again.'),
    broken: () => t('projects:import.broken', 'The file is damaged, or not what its name says.'),
    'too long': () =>
      t('projects:import.tooLong', 'It has more than {{count}} pages. Import it in parts.', { count: mostPages }),
    old: () => wordProblemText('old'),
    'locked file': () => wordProblemText('locked'),
    'not stored': () => t('projects:import.notStored', 'Its pictures could not be stored. Try again in a moment.'),
  }
  return why[problem]()
}

/** What could not be taken apart, told once all of it is there. */
export function tellSimplified(count: number): void {
  const title = translations.t('projects:import.simplified', {
    defaultValue_one: 'One pattern could not be taken apart and came as a picture',
    defaultValue_other: '{{count}} patterns could not be taken apart and came as pictures',
    count,
  })
  showToast({ kind: 'info', title, duration: 10_000 })
}
