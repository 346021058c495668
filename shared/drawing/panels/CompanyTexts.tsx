import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCompanyFields } from '~/shared/companies/useCompanyFields'
import { type SavedText, SavedTexts } from './SavedTexts'

/** What the company says of itself. On a page it stays as current as in the settings. */
export function CompanyTexts() {
  const { t } = useTranslation('editor')
  const { values, labels } = useCompanyFields()
  const facts = Object.entries(labels).flatMap(([field, { key, english }]): SavedText[] => {
    const words = values.get(field)
    return words ? [{ key: field, name: t(key, english), words, source: { companyField: field } }] : []
  })
  if (!facts.length) return null
  return (
    <section className="pt-5">
      <h3 className="pb-2 text-xs font-medium text-muted-foreground">{t('brand.company', 'Company')}</h3>
      <SavedTexts texts={facts} />
    </section>
  )
}
