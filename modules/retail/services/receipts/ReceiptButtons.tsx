/*
 * Offers to print or mail the receipt of a sale, both with the one draw function that useReceipt
 * returns. Printing calls it here without a language, which leaves the choice to its default,
 * while the mail dialog passes the language chosen there. Mailing needs the right to contribute to
 * retail; printing is not tied to it here.
 */
import { Mail, Printer } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import type { Venue } from '~/modules/retail/services/venue'
import { MailReceiptDialog } from './MailReceiptDialog'
import { useReceipt } from './useReceipt'

type Props = { saleId: string; venue: Venue; email?: string | null; size?: 'sm' | 'lg' }

/** Prints the receipt of a sale, or mails it. */
export function ReceiptButtons({ saleId, venue, email, size }: Props) {
  const { t } = useTranslation('retail')
  // The dialog exists only while this is true, so each opening starts afresh from the email prop.
  const [isMailing, setMailing] = useState(false)
  const maySell = useModuleAccess().canAccess('retail', 'contribute')
  const draw = useReceipt(venue)
  const print = async () => {
    const { printDocument } = await import('~/shared/documents/printDocument')
    await printDocument(async () => (await draw(saleId)).page)
  }
  return (
    <div className="flex flex-wrap gap-2">
      <Button icon={Printer} size={size} loading={false} onClick={print}>
        {t('receipt.print', 'Print receipt')}
      </Button>
      {maySell && (
        <Button icon={Mail} size={size} onClick={() => setMailing(true)}>
          {t('receipt.mail', 'Email receipt')}
        </Button>
      )}
      {isMailing && (
        <MailReceiptDialog saleId={saleId} draw={draw} email={email ?? ''} onClose={() => setMailing(false)} />
      )}
    </div>
  )
}
