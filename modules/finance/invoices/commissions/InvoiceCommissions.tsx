/*
 * Lists the commissions of one invoice in a side card, with ways to add and remove them. The
 * invoice is loaded first, and its id then leads to the commissions and credits. Names come from
 * the separate staff list, matched by employee id. Adding and removing both invalidate the
 * commission queries, which brings the list up to date.
 */
import { writePercent } from '~/packages/core/languages/writePercent'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { earlierCreditsQuery } from '~/modules/finance/invoices/credits/creditsData'
import { invoiceQuery, type WholeInvoice } from '~/modules/finance/invoices/invoicesData'
import { employeeAddress } from '~/shared/people/employee'
import { useHrRights } from '~/shared/people/useHrRights'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { IconButton } from '~/shared/ui/IconButton'
import { writeExactly } from '~/shared/ui/money'
import { RecordLink } from '~/shared/ui/RecordLink'
import { CommissionAllocationDialog } from './CommissionAllocationDialog'
import { commissionStaffQuery, deleteCommission, invoiceCommissionsQuery } from './commissionsData'

/** It leads to the person's record for those who run HR. */
function StaffName({ id, name }: { id: string | null; name: string | undefined }) {
  const { runsHr } = useHrRights()
  // A link needs an id, a known name and the right to run HR. Otherwise the plain name is shown,
  // or an ellipsis while the staff list is loading or lacks this person.
  return id && name && runsHr ? <RecordLink name={name} href={employeeAddress(id)} hasMark={false} /> : (name ?? '…')
}

/** Beside an invoice: who gets a part of it. Only those who keep the books see that. */
export function InvoiceCommissions({ recordId }: PartProps) {
  const { data: invoice } = useQuery(invoiceQuery(useWorkspaceId(), recordId))
  return invoice && <Commissions invoice={invoice} />
}

function Commissions({ invoice }: { invoice: WholeInvoice }) {
  const { t, i18n } = useTranslation('hr')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { data: commissions } = useQuery(invoiceCommissionsQuery(workspaceId, invoice.id))
  // Names are needed only for rows on display, so an invoice without commissions does not ask for
  // the staff here.
  const { data: staff } = useQuery({
    ...commissionStaffQuery(workspaceId),
    enabled: Boolean(commissions && commissions.length > 0),
  })
  // Nobody earns at what was credited.
  const { data: credits = [] } = useQuery(earlierCreditsQuery(invoice.id))
  const total = invoice.total ?? 0
  // The part of the invoice that is left after credits, between 0 and 1 when credits are positive.
  // With a total of 1000 and credits of 250 it is 0.75, so a commission of 90 is shown as 67.50.
  // Credits above the total give 0, and a total of 0 or less gives 1, which avoids a division by
  // zero. It scales only what is displayed; the stored amounts stay as they are.
  const kept = total > 0 ? Math.max(0, 1 - credits.reduce((sum, credit) => sum + credit.total, 0) / total) : 1
  // The dialog is mounted only while this is true, so each opening starts again from the default
  // rules.
  const [isNew, setNew] = useState(false)
  const remove = useMutation({
    mutationFn: deleteCommission,
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['invoice_commissions'] }),
    meta: { failureTitle: t('commissions.notRemoved', 'The commission could not be removed') },
  })
  // A voided invoice takes no new commissions, but those it has are still listed, and pending ones
  // can still be removed.
  const isVoided = invoice.status === 'voided'
  return (
    <SideCard
      title={t('commissions.heading', 'Commissions')}
      add={isVoided ? undefined : { label: t('commissions.give', 'Give commission'), onClick: () => setNew(true) }}
    >
      <ul className="text-sm">
        {commissions?.map(({ id, employee_id, amount, currency, status, allocation_percent }) => (
          <li key={id} className="flex items-center gap-2 py-1">
            <span className="min-w-0 flex-1 truncate">
              <StaffName id={employee_id} name={staff?.find((person) => person.id === employee_id)?.name} />{' '}
              <span className="tnum text-muted-foreground">{writePercent(allocation_percent, i18n.language)}</span>
            </span>
            <bdi className="tnum font-medium">{writeExactly(amount * kept, currency ?? 'USD', i18n.language)}</bdi>
            {status === 'pending' && (
              <IconButton
                icon={X}
                size="xs"
                label={t('commissions.remove', 'Remove')}
                onClick={() => remove.mutate(id)}
              />
            )}
          </li>
        ))}
      </ul>
      {isNew && <CommissionAllocationDialog invoice={invoice} onClose={() => setNew(false)} />}
    </SideCard>
  )
}
