import { subjectWords, assistantSubjects } from '~/packages/core/connections/assistantAccess'
import { useTranslation } from '~/packages/core/languages/useTranslation'

/** What an assistant may read, as a list in words. */
export function useAccessWords() {
  const { t, i18n } = useTranslation('ui-settings')
  return (access: unknown): string => {
    const known = assistantSubjects.filter((subject) => Array.isArray(access) && access.includes(subject))
    const labels = known.map((subject) => t(subjectWords[subject].label.key, subjectWords[subject].label.english))
    return new Intl.ListFormat(i18n.language, { type: 'unit' }).format(labels)
  }
}
