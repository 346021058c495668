import { hasVatForm } from '~/packages/core/customers/vatNumber'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { refusal } from '~/packages/db/backendError'
import { askToConfirm } from '~/shared/ui/askToConfirm'

/** Asks before a VAT number is stored that has not the form of its country, unless it was stored before. True where it is to be stored. */
export function useAskAboutVat() {
  const { t } = useTranslation()
  return async (number: string | null | undefined, stored?: string | null): Promise<boolean> =>
    !number ||
    number === stored ||
    hasVatForm(number) ||
    askToConfirm({
      title: t('common:vat.title', 'Save {{number}}?', { number }),
      text: t(
        'common:vat.text',
        'VAT numbers of that country look different. Documents with a wrong one can be refused.',
      ),
      action: t('common:vat.save', 'Save it anyway'),
      danger: false,
    })
}

/** A VAT number that is edited in place. One that turns out to be a mistake stays in its field. */
export function useVatProperty(value: string | null, save?: (value: string | null) => Promise<unknown>) {
  const { t } = useTranslation()
  const askAboutVat = useAskAboutVat()
  const ask = async (number: string | null) => {
    if (!(await askAboutVat(number))) throw refusal(t('common:vat.check', 'Check this number'))
    await save?.(number)
  }
  return { value, save: save && ask }
}
