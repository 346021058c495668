import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { invoiceQuery, type WholeInvoice } from '~/modules/finance/invoices/invoicesData'
import { isOutstanding } from '~/modules/finance/invoices/invoices'
import { useInvoiceRights } from '~/modules/finance/invoices/useInvoiceRights'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { writeExactly } from '~/shared/ui/money'
import { ApplyDialog } from './CreditNoteDialog'
import { creditAddress } from './credits'
import { creditsOfInvoiceQuery, type OpenCredit } from './creditsData'

/** Beside an invoice: what was taken off it, and what its customer may still have taken off. */
export function InvoiceCredits({ recordId }: PartProps) {
  const { data: invoice } = useQuery(invoiceQuery(useWorkspaceId(), recordId))
  return invoice && <Credits invoice={invoice} />
}

function Credits({ invoice }: { invoice: WholeInvoice }) {
  const { t, i18n } = useTranslation('finance')
  const { keepsBooks } = useInvoiceRights()
  const { data } = useQuery(creditsOfInvoiceQuery(useWorkspaceId(), invoice))
  const [chosen, setChosen] = useState<OpenCredit>()
  const canApply = keepsBooks && isOutstanding(invoice) && (invoice.amount_due ?? 0) > 0
  const open = canApply ? (data?.open ?? []) : []
  const used = data?.used ?? []
  if (open.length + used.length === 0) return null
  const write = (amount: number) => (
    <bdi className="tnum font-medium">{writeExactly(amount, invoice.currency ?? 'USD', i18n.language)}</bdi>
  )
  return (
    <SideCard title={t('sales.creditNotes', 'Credit notes')}>
      <ul className="text-sm">
        {used.map(({ id, amount, note }) => (
          <li key={id} className="flex items-baseline gap-2 py-1">
            <span className="min-w-0 flex-1 truncate">
              {note && <CreditLink credit={note} />} <span className="text-muted-foreground">{note?.reason}</span>
            </span>
            {write(-amount)}
          </li>
        ))}
        {open.map((credit) => (
          <li key={credit.id} className="flex items-center gap-2 py-1">
            <span className="min-w-0 flex-1 truncate">
              <CreditLink credit={credit} /> <span className="text-muted-foreground">{credit.reason}</span>
            </span>
            {write(credit.remaining_credit)}
            <Button size="xs" onClick={() => setChosen(credit)}>
              {t('creditNotes.applyShort', 'Apply')}
            </Button>
          </li>
        ))}
      </ul>
      {chosen && <ApplyDialog invoice={invoice} credit={chosen} onClose={() => setChosen(undefined)} />}
    </SideCard>
  )
}

function CreditLink({ credit: { id, credit_number } }: { credit: Pick<OpenCredit, 'id' | 'credit_number'> }) {
  const { canAccess } = useModuleAccess()
  if (!canAccess('finance', 'view')) return credit_number
  return (
    <TextLink isPlain isStrong to={creditAddress(id)}>
      {credit_number}
    </TextLink>
  )
}
