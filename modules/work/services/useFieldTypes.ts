import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Option } from '~/shared/ui/options'

/** What kinds of fields a workspace can make for its projects and requests. */
export function useFieldTypes(): Option[] {
  const { t } = useTranslation('work')
  return [
    { value: 'text', label: t('fieldTypes.text', 'Text') },
    { value: 'textarea', label: t('fieldTypes.textarea', 'Long text') },
    { value: 'number', label: t('fieldTypes.number', 'Number') },
    { value: 'select', label: t('fieldTypes.select', 'Choice') },
    { value: 'boolean', label: t('fieldTypes.boolean', 'Yes or no') },
    { value: 'date', label: t('fieldTypes.date', 'Date') },
  ]
}
