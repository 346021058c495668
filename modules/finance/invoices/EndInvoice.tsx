import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { Button } from '~/shared/ui/Button'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { Dialog } from '~/shared/ui/Dialog'
import type { WholeInvoice } from './invoicesData'
import { useSalesPlace } from './place'
import { useInvoiceActions } from './useInvoiceActions'
import { useInvoiceRights } from './useInvoiceRights'

type Props = { invoice: WholeInvoice; way: 'void' | 'delete'; onClose: () => void }

/** Asks before an invoice is voided or deleted. Whoever deletes one that a customer has is offered to void it. */
export function EndInvoice({ invoice, way, onClose }: Props) {
  const { t } = useTranslation('finance')
  const navigate = useNavigate()
  const { lists } = useSalesPlace()
  const { cancel, remove } = useInvoiceActions()
  const { keepsBooks } = useInvoiceRights()
  const name = invoice.invoice_number ?? t('nav:invoice', 'Invoice')
  const voidIt = () => cancel.mutate(invoice, { onSuccess: onClose })
  const deleteIt = () => remove.mutate(invoice, { onSuccess: () => void navigate(lists.invoice.href) })
  const isKnown = invoice.status !== 'draft' && invoice.status !== 'voided'
  if (way === 'void') {
    return (
      <ConfirmDialog
        title={t('sales.voidTitle', 'Void {{name}}?', { name })}
        text={
          invoice.journal_entry_id
            ? t('sales.voidPostedText', 'It keeps its number, and what was posted for it is reversed in the ledger.')
            : t('sales.voidText', 'It keeps its number, and nobody has to pay it anymore.')
        }
        action={t('sales.void', 'Void')}
        loading={cancel.isPending}
        onConfirm={voidIt}
        onClose={onClose}
      />
    )
  }
  if (!isKnown || !keepsBooks) {
    return (
      <ConfirmDialog
        title={t('sales.deleteTitle', 'Delete {{name}}?', { name })}
        text={
          invoice.status === 'draft'
            ? t('sales.deleteDraftText', 'It is deleted permanently. The next one gets its number.')
            : t('sales.deleteText', 'It is deleted permanently, and no other document gets its number.')
        }
        action={t('common:delete', 'Delete')}
        loading={remove.isPending}
        onConfirm={deleteIt}
        onClose={onClose}
      />
    )
  }
  return (
    <Dialog
      size="md"
      title={t('sales.deleteTitle', 'Delete {{name}}?', { name })}
      action={{ label: t('sales.voidInstead', 'Void instead'), onClick: voidIt, loading: cancel.isPending }}
      footer={
        <Button variant="danger" loading={remove.isPending} onClick={deleteIt}>
          {t('sales.deleteAnyway', 'Delete anyway')}
        </Button>
      }
      onClose={onClose}
    >
      <p className="text-sm text-muted-foreground">
        {t(
          'sales.deleteSentText',
          'The customer has this invoice. Voided, it keeps its number, so that no gap is left in your books. Deleted, it is gone for good. Either way its entry in the ledger is reversed.',
        )}
      </p>
    </Dialog>
  )
}
