import { useQueryClient } from '@tanstack/react-query'
import { useMailedPaper } from '~/modules/finance/invoices/useMailedPaper'
import { SendPaper } from '~/modules/finance/services/papers/SendPaper'
import { chosenCompany, useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { writeExactly } from '~/shared/ui/money'
import { showToast } from '~/shared/ui/showToast'
import type { CreditNote } from './creditsData'

/** The mail with which a customer gets a credit note. */
export function SendCredit({ credit, onClose }: { credit: CreditNote; onClose: () => void }) {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const paperOf = useMailedPaper()
  const { entities } = useSelectedEntity()
  const { id, credit_number, contact, company, invoice, currency, total } = credit
  const seller = chosenCompany(entities, credit.entity_id)
  const sellerName = seller?.legal_name || seller?.entity_name
  const name = credit_number ?? 'Credit note'
  const [firstName] = (contact?.full_name ?? '').split(' ')
  const about = invoice?.invoice_number ? ` of invoice ${invoice.invoice_number}` : ''
  // Mail to customers is English.
  const text = [
    `Hi ${firstName || 'there'},`,
    `We have credited ${writeExactly(total, currency ?? 'USD', 'en')}${about}. Please find credit note ${name} attached.`,
    'If you have any questions, please let us know.',
    ['Thanks,', sellerName].filter(Boolean).join('\n'),
  ]
  return (
    <SendPaper
      name={name}
      to={contact?.email || company?.email}
      subject={[`Credit note ${credit_number ?? ''}`.trim(), sellerName].filter(Boolean).join(' from ')}
      text={text.join('\n\n')}
      link="View credit note"
      departments={['finance', 'sales']}
      onSend={async (mail) => {
        const paper = await paperOf('credit_note', id)
        const { email } = await callFunction('send-paper', { ...mail, kind: 'credit_note', id, name, paper })
        void refresh('hub_crm_activities')
        await queryClient.invalidateQueries({ queryKey: ['credit-notes'] })
        showToast({ title: t('creditNotes.sentTo', 'Credit note sent to {{email}}', { email }) })
      }}
      onClose={onClose}
    />
  )
}
