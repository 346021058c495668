import { useTranslation } from '~/packages/core/languages/useTranslation'
import { numberFormat } from '~/shared/ui/numberFormat'

/** "1,284" and "46%", as the reader writes them. */
export function useNumber() {
  const { i18n } = useTranslation()
  return {
    number: (value: number) => value.toLocaleString(i18n.language),
    percent: (value: number) =>
      (value / 100).toLocaleString(i18n.language, { style: 'percent', maximumFractionDigits: value < 10 ? 1 : 0 }),
    one: (value: number) => numberFormat(i18n.language, 1, 1).format(value),
  }
}
