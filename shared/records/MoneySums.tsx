import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import type { Figure } from '~/shared/ui/FigureStrip'
import { writeMoney } from '~/shared/ui/money'
import { Tooltip } from '~/shared/ui/Tooltip'
import { splitSums, type Sums } from './sums'

/** Writes a sum in the currency of the workspace, or of the company whose sums they are, and those in others by themselves. */
export function useWriteSums(own?: string) {
  const { i18n } = useTranslation()
  const usual = useWorkspaceCurrency()
  const preferred = own ?? usual
  return (sums: Sums) => {
    const { main, others } = splitSums(sums, preferred)
    const write = ([currency, amount]: [string, number]) => writeMoney(amount, currency, i18n.language)
    return { amount: write(main), others: others.map(write) }
  }
}

/** A word about amounts in other currencies, which stand in its tooltip. */
function OtherCurrencies({ others, children }: { others: string[]; children: string }) {
  const { i18n } = useTranslation()
  const amounts = new Intl.ListFormat(i18n.language, { type: 'unit' }).format(others)
  return (
    <Tooltip text={amounts}>
      <button type="button" className="rounded-xs" aria-label={`${children}: ${amounts}`}>
        {children}
      </button>
    </Tooltip>
  )
}

/** A sum above a list, with a word about those in other currencies. */
export function useSumFigure(own?: string) {
  const { t } = useTranslation('crm')
  const writeSums = useWriteSums(own)
  return (label: string, sums: Sums | undefined): Figure => {
    if (!sums) return { label, value: undefined, isAmount: true }
    const { amount, others } = writeSums(sums)
    const count = others.length
    const words = t('moreCurrencies', {
      defaultValue_one: '+ 1 currency',
      defaultValue_other: '+ {{count}} currencies',
      count,
    })
    return { label, value: amount, note: count > 0 && <OtherCurrencies others={others}>{words}</OtherCurrencies> }
  }
}

/** The sum of a column. */
export function MoneySums({ sums }: { sums: Sums }) {
  const { amount, others } = useWriteSums()(sums)
  return (
    <span className="inline-flex gap-1">
      <bdi>{amount}</bdi>
      {others.length > 0 && <OtherCurrencies others={others}>{`+${others.length}`}</OtherCurrencies>}
    </span>
  )
}
