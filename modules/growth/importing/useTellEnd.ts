import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import type { ImportRun } from './importsData'

/** Says how an import has ended, unless the person is looking at it anyway. */
export function useTellEnd(): (run: ImportRun) => void {
  const { t } = useTranslation('crm')
  return (run) => {
    const { id, name, kind, status, problem, created_count: count, matched_count, refused_count } = run
    if (new URLSearchParams(location.search).get('import') === id) return
    const label = kind === 'companies' ? t('import.labelCompanies', 'companies') : t('import.labelContacts', 'contacts')
    if (status === 'failed') {
      showToast({
        kind: 'error',
        isBackground: true,
        title: t('i18n.importFailed', 'Import failed'),
        text: problem ?? undefined,
      })
    } else if (count > 0) {
      showToast({
        title: t('hubspot.importedCount', 'Imported {{count}} {{label}}', { count, label }),
        text: t('hubspot.fromList', 'From "{{name}}"', { name }),
      })
    } else if (matched_count > 0) {
      showToast({
        kind: 'info',
        title: t('import.allExist', 'All {{count}} {{label}} already exist', { count: matched_count, label }),
      })
    } else if (refused_count === 0) {
      showToast({
        kind: 'info',
        title: t('hubspot.noneImported', 'No {{label}} imported', { label }),
        text: t('hubspot.listEmpty', 'The list "{{name}}" may be empty or in an unsupported format.', { name }),
      })
    }
  }
}
