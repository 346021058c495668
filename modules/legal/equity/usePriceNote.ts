import { useTranslation } from '~/packages/core/languages/useTranslation'
import { shortDay } from '~/shared/ui/days'
import { useToday } from '~/shared/ui/useToday'
import { useSharePrice } from './useEquity'

/** What a share is worth, and in words where that comes from. */
export const usePriceNote = () => usePriceNoteOf(useSharePrice())

export function usePriceNoteOf(price: ReturnType<typeof useSharePrice>): {
  price: number | undefined
  note: string | undefined
} {
  const { t, i18n } = useTranslation('equity')
  const today = useToday()
  const { sharePrice, source, currentValuation, isOutdated, isLoading } = price
  if (isLoading) return { price: undefined, note: undefined }
  const due = isOutdated && t('priceFrom.due', 'a new valuation is due')
  const notes = {
    valuation: t('priceFrom.valuation', 'from the valuation of {{day}}, fully diluted', {
      day: currentValuation ? shortDay(currentValuation.valuation_date, i18n.language, today) : '',
    }),
    class: t('priceFrom.class', 'as issued'),
    par: t('priceFrom.par', 'par value'),
    none: t('priceFrom.none', 'no valuation yet'),
  }
  if (source === 'none' && due) return { price: sharePrice, note: due }
  return { price: sharePrice, note: [notes[source], due].filter(Boolean).join(' · ') }
}
