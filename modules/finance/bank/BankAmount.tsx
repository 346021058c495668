import { useTranslation } from '~/packages/core/languages/useTranslation'
import { coinDigits } from '~/packages/core/coins'

type Props = { value: number; currency: string | null }

/** An amount as the bank sees it: "+1,842.60" came in, "−24.00" went out. */
export function BankAmount({ value, currency }: Props) {
  const { i18n } = useTranslation()
  const digits = coinDigits(currency || 'USD')
  const written = value.toLocaleString(i18n.language, {
    minimumFractionDigits: digits,
    maximumFractionDigits: digits,
    signDisplay: 'exceptZero',
  })
  return <bdi className="tnum">{written.replace('-', '−')}</bdi>
}
