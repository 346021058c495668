import { hasVatForm } from '~/packages/core/customers/vatNumber'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'

/** Asks before a VAT number is stored that has not the form of its country. True where it is stored. */
export function useAskAboutVat() {
  const { t } = useTranslation()
  return async (number: string | null | undefined): Promise<boolean> =>
    !number ||
    hasVatForm(number) ||
    askToConfirm({
      title: t('common:vat.title', 'Save {{number}}?', { number }),
      text: t('common:vat.text', 'VAT numbers of that country look different. Papers with a wrong one can be refused.'),
      action: t('common:vat.save', 'Save it all the same'),
      danger: false,
    })
}
