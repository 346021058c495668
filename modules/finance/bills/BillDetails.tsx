import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BillBadge, DueDay } from '~/modules/finance/services/bills/BillCells'
import { Amount, ShortDay } from '~/modules/finance/services/cells'
import { Payments } from '~/modules/finance/services/Payments'
import { Person } from '~/shared/people/Person'
import { Day } from '~/shared/ui/Day'
import { TextLink } from '~/shared/ui/TextLink'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { RecordLink } from '~/shared/ui/RecordLink'
import { supplierOf } from '~/modules/finance/services/bills/bills'
import { BillApproval } from './BillApproval'
import type { WholeBill } from './billsData'
import { useBills } from './useBills'

/** What is still owed, to whom, and what was paid. */
export function BillDetails({ bill, canEdit }: { bill: WholeBill; canEdit: boolean }) {
  const { t } = useTranslation('bills')
  const { pay } = useBills()
  const isClosed = bill.status === 'paid' || bill.status === 'voided'
  const isBack = bill.amount_due < 0
  const run = bill.run_lines.find(({ paid_at }) => paid_at === null)
  return (
    <>
      <PropertyList>
        <div data-key className="mb-3">
          <dt className="text-xs text-muted-foreground">
            {isClosed
              ? t('lines.total', 'Total')
              : isBack
                ? t('finance:salesTax.back', 'To get back')
                : t('left', 'Left to pay')}
          </dt>
          <dd className="flex flex-wrap items-center gap-x-3 gap-y-1">
            <span className="heading text-2xl">
              <Amount value={isClosed ? bill.total : Math.abs(bill.amount_due)} currency={bill.currency} />
            </span>
            <BillBadge bill={bill} />
          </dd>
        </div>
        <Property
          label={t('supplier', 'Supplier')}
          value={bill.supplier}
          isLink
          isKey
          show={(supplier) =>
            supplier && (
              <RecordLink
                name={supplierOf(bill)}
                url={bill.company?.logo_url}
                href={`/finance/suppliers/${supplier.id}`}
                shape="square"
              />
            )
          }
        />
        <Property label={t('issued', 'Issued')} value={bill.issue_date} show={(day) => <ShortDay day={day} />} />
        <Property label={t('due', 'Due')} value={bill} isKey show={() => <DueDay bill={bill} />} />
        {bill.reference && bill.reference !== bill.purchase_order?.po_number && (
          <Property label={t('reference', 'Reference')} value={bill.reference} show={(text) => text} />
        )}
        {bill.purchase_order && (
          <Property
            label={t('order', 'Order')}
            value={bill.purchase_order}
            isLink
            show={({ id, po_number }) => <TextLink to={`/erp/purchasing/${id}`}>{po_number}</TextLink>}
          />
        )}
        {run && (
          <Property
            label={t('run', 'Payment run')}
            value={run}
            isLink
            show={({ payment_run_id }) => (
              <TextLink to={`/finance/payment-runs/${payment_run_id}`}>{t('openRun', 'Open run')}</TextLink>
            )}
          />
        )}
        {bill.approved_by && (
          <Property
            label={t('approvedBy', 'Approved by')}
            value={bill.approved_by}
            show={(id) => (
              <span className="flex flex-wrap items-center gap-x-2">
                <Person id={id} />
                {bill.approved_at && (
                  <span className="text-muted-foreground">
                    <Day value={bill.approved_at} />
                  </span>
                )}
              </span>
            )}
          />
        )}
        {bill.notes && <Property label={t('notes', 'Notes')} value={bill.notes} show={(text) => text} />}
      </PropertyList>
      <BillApproval billId={bill.id} />
      <Payments
        payments={bill.payments}
        currency={bill.currency}
        seesBooks
        isPosting={pay.isPending}
        onPost={canEdit ? ({ id, amount }) => pay.mutate({ billId: bill.id, amount, paymentId: id }) : undefined}
      />
    </>
  )
}
