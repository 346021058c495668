import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeExactly } from '~/shared/ui/money'

export function EntryAmount({
  entry: { total_debit, currency },
}: {
  entry: { total_debit: number; currency: string }
}) {
  const { i18n } = useTranslation()
  return <bdi>{writeExactly(total_debit, currency, i18n.language)}</bdi>
}
