import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Mending } from '~/shared/ui/mending'
import { missingRateAddress } from './postings'

/** The way to the exchange rate that the books miss, if that is why they refused something. */
export function useAddRate() {
  const { t } = useTranslation('finance')
  const navigate = useNavigate()
  return (error: unknown): Mending | undefined => {
    const address = missingRateAddress(error)
    return address ? { label: t('sales.addRate', 'Add a rate'), onClick: () => void navigate(address) } : undefined
  }
}
