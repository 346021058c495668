import { ChevronDown } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

type Props = { isByLine: boolean; onChange: (isByLine: boolean) => void }

/** "Tax", with the choice between one rate for all lines and one for each. */
export function TaxMenu({ isByLine, onChange }: Props) {
  const { t } = useTranslation('sales')
  const ways: [boolean, string][] = [
    [false, t('invoices.oneTax', 'One rate for all lines')],
    [true, t('invoices.taxByLine', 'A rate for each line')],
  ]
  return (
    <DropdownMenu
      align="start"
      trigger={
        <Button size="sm" variant="ghost" trailingIcon={ChevronDown}>
          {t('invoices.tax', 'Tax')}
        </Button>
      }
      entries={ways.map(([way, label]) => ({ label, checked: way === isByLine, onSelect: () => onChange(way) }))}
    />
  )
}
