import { useQuery } from '@tanstack/react-query'
import { MapPinOff } from 'lucide-react'
import { useState } from 'react'
import { recipientQuery, type Recipient } from '~/modules/finance/services/recipientData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { placeLine } from '~/shared/documents/documentValues'
import { classes } from '~/shared/ui/classes'
import { Dialog } from '~/shared/ui/Dialog'
import { BillingForm } from './editor/RecipientBillingDetails'
import type { WholeInvoice } from './invoicesData'

type Props = {
  invoice: Pick<WholeInvoice, 'company_id' | 'contact_id'>
  /** Beside the button that sends it. */
  isNote?: boolean
}

const hasAddress = (one: Recipient | null | undefined) => Boolean(one && (placeLine(one.address) || one.headquarters))

/** Says that an invoice would go out without the address of its customer, which many countries ask for. */
export function MissingAddress({ invoice: { company_id, contact_id }, isNote = false }: Props) {
  const { t } = useTranslation('finance')
  const [isOpen, setOpen] = useState(false)
  const company = useQuery(recipientQuery('company', company_id ?? undefined))
  const contact = useQuery(recipientQuery('contact', contact_id ?? undefined))
  const customer = company.data ?? contact.data
  const isRead = (company.isSuccess || !company_id) && (contact.isSuccess || !contact_id)
  if (!customer || !isRead || hasAddress(company.data) || hasAddress(contact.data)) return null
  return (
    <div
      className={classes(
        'flex items-center gap-2 text-start text-sm text-amber-text',
        !isNote && 'mb-4 rounded-md bg-amber-soft px-3 py-2',
      )}
    >
      <MapPinOff size={16} className="shrink-0" aria-hidden />
      <span>
        {t('sales.noAddress', 'The address of {{name}} is missing from this document.', { name: customer.name })}{' '}
        <button type="button" className="font-medium underline" onClick={() => setOpen(true)}>
          {t('sales.addAddress', 'Add it')}
        </button>
      </span>
      {isOpen && (
        <Dialog title={t('sales.billingDetails.title', 'Billing details')} onClose={() => setOpen(false)}>
          <BillingForm
            isFramed={false}
            kind={company.data ? 'company' : 'contact'}
            recipient={customer}
            onClose={() => setOpen(false)}
          />
        </Dialog>
      )}
    </div>
  )
}
