import { ChevronLeft, Send } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { InvoiceBadge } from '~/modules/finance/invoices/InvoiceCells'
import type { WholeInvoice } from '~/modules/finance/invoices/invoicesData'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'

type Props = {
  title: string
  back: string
  /** The stored one that is gone on with. */
  invoice: WholeInvoice | undefined
  canSend: boolean
  isBusy: boolean
  isSaving: boolean
  onStore: (then: 'open' | 'send') => void
}

/** Saving stands beside sending as long as nobody has got the invoice. */
export function EditorHeader({ title, back, invoice, canSend, isBusy, isSaving, onStore }: Props) {
  const { t } = useTranslation('sales')
  const send = t('invoices.send', 'Send invoice')
  return (
    <header className="flex h-14 shrink-0 items-center gap-2 border-b px-4 md:px-6">
      <Link
        to={back}
        aria-label={t('common:toList', 'Go to the list')}
        className="-ms-2 flex size-8 shrink-0 items-center justify-center rounded-md text-muted-foreground hover:bg-hover"
      >
        <ChevronLeft size={16} className="rtl:-scale-x-100" aria-hidden />
      </Link>
      <h1 className="heading tnum min-w-0 truncate text-xl text-nowrap!">{title}</h1>
      {invoice && <InvoiceBadge invoice={invoice} />}
      <span className="flex-1" />
      {canSend ? (
        <>
          <Button loading={isSaving} onClick={() => onStore('open')}>
            {t('invoices.saveDraft', 'Save draft')}
          </Button>
          <span className="md:hidden">
            <IconButton icon={Send} variant="primary" label={send} disabled={isBusy} onClick={() => onStore('send')} />
          </span>
          <span className="max-md:hidden">
            <Button variant="primary" icon={Send} disabled={isBusy} onClick={() => onStore('send')}>
              {send}
            </Button>
          </span>
        </>
      ) : (
        <Button variant="primary" loading={isSaving} onClick={() => onStore('open')}>
          {t('common:saveChanges', 'Save changes')}
        </Button>
      )}
    </header>
  )
}
