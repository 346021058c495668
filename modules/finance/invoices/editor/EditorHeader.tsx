import { Send } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { InvoiceBadge } from '~/modules/finance/invoices/InvoiceCells'
import type { WholeInvoice } from '~/modules/finance/invoices/invoicesData'
import { Button } from '~/shared/ui/Button'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { BackToList } from '~/shared/ui/BackToList'
import { PageHead } from '~/shared/ui/PageHead'

type Props = {
  title: string
  back: string
  /** The stored one that is gone on with. */
  invoice: WholeInvoice | undefined
  /** Nothing of it is stored yet. */
  isNew: boolean
  canSend: boolean
  isBusy: boolean
  isSaving: boolean
  onStore: (then: 'open' | 'send') => void
}

/** Saving stands beside sending as long as nobody has got the invoice. */
export function EditorHeader({ title, back, invoice, isNew, canSend, isBusy, isSaving, onStore }: Props) {
  const { t } = useTranslation('sales')
  return (
    <PageHead
      hasLine
      title={title}
      path={<BackToList href={back} />}
      beside={invoice && <InvoiceBadge invoice={invoice} />}
      actions={
        canSend ? (
          <>
            <Button loading={isSaving} onClick={() => onStore('open')}>
              {t('invoices.saveDraft', 'Save draft')}
            </Button>
            <HeaderButton
              icon={Send}
              label={t('invoices.send', 'Send invoice')}
              disabled={isBusy}
              onClick={() => onStore('send')}
            />
          </>
        ) : (
          <Button variant="primary" loading={isSaving} onClick={() => onStore('open')}>
            {isNew ? t('quotes.create', 'Create quote') : t('common:saveChanges', 'Save changes')}
          </Button>
        )
      }
    />
  )
}
