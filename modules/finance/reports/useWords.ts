import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Words } from '~/packages/core/reports/sheet'
import { writeDay } from '~/shared/ui/days'

/** A statement speaks as the page does. */
export function useWords(): Words {
  const { t, i18n } = useTranslation('reports')
  return { t, tag: i18n.language, day: (day) => writeDay(day, i18n.language) }
}
