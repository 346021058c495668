import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tag } from '~/shared/ui/Tag'

/** Whether we buy from a company, and sell it nothing. */
export const onlySupplies = (tags: string[] | null) =>
  Boolean(tags?.includes('supplier')) && !tags?.includes('customer')

export function SupplierTag() {
  const { t } = useTranslation('crm')
  return <Tag>{t('companies.supplier', 'Supplier')}</Tag>
}
