import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CompanyForm, FieldName } from './companyForm'
import type { CompanyFormControl } from './useCompanyForm'

type TextName = { [Name in FieldName]: CompanyForm[Name] extends string ? Name : never }[FieldName]

/** What stands below a field, and for texts also their value. What was read is marked until somebody edits it. */
export function useFieldWords({ form, found, change, problemOf }: CompanyFormControl) {
  const { t } = useTranslation('legal')
  const words = (name: FieldName) => ({
    help: found.has(name) ? t('suggested', 'Suggested') : undefined,
    problem: problemOf(name),
  })
  const text = (name: TextName) => ({
    ...words(name),
    value: form[name],
    onChange: (value: string) => change({ [name]: value }),
    autoComplete: 'off',
  })
  return { words, text }
}
