import { translations } from '~/packages/core/translations'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import type { WholeInvoice } from './invoicesData'

/** Before an invoice is changed that its customer has: how it can be put right, or nothing where the person leaves it. */
export async function askToEdit({ status, amount_paid }: WholeInvoice): Promise<'edit' | 'credit' | undefined> {
  const { t } = translations
  if (status === 'draft') return 'edit'
  if ((amount_paid ?? 0) > 0) {
    const isMeant = await askToConfirm({
      title: t('finance:sales.paidInPart', 'Part of this invoice is paid'),
      text: t('finance:sales.creditInstead', 'It stays as it is. Take off what is wrong with a credit note.'),
      action: t('finance:creditNotes.create', 'Create credit note'),
      danger: false,
    })
    return isMeant ? 'credit' : undefined
  }
  const isMeant = await askToConfirm({
    title: t('finance:sales.customerHasIt', 'Your customer has this invoice already'),
    text: t(
      'finance:sales.correctText',
      'Send the corrected invoice afterwards. Its page says that it was corrected, and you keep what they had.',
    ),
    action: t('finance:sales.correct', 'Correct invoice'),
    danger: false,
  })
  return isMeant ? 'edit' : undefined
}
