/*
 * Asks for an address and a language, draws the receipt in that language, turns it into a PDF and
 * hands it to a backend function. The typed address feeds the suggested language, which the
 * selector below the field can replace. Drawing starts only once the button is pressed and the
 * form's check passes.
 */
import { useMutation } from '@tanstack/react-query'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { useLetter } from '~/packages/core/languages/useLetter'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { callFunction } from '~/packages/db/callFunction'
import { LetterLanguage } from '~/shared/customers/LetterLanguage'
import { useWrittenLanguage } from '~/shared/customers/useWrittenLanguage'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import type { useReceipt } from './useReceipt'

type Props = { saleId: string; draw: ReturnType<typeof useReceipt>; email: string; onClose: () => void }

/** Asks where the receipt goes, and sends it there as a file. */
export function MailReceiptDialog({ saleId, draw, email, onClose }: Props) {
  const { t } = useTranslation('retail')
  // The rule gives false for a good address and the message otherwise. It trims as the next line
  // does, so a stray space is no error.
  const form = useForm({ to: email }, ({ to }) => ({
    to: !isEmail(to.trim()) && t('receipt.addressless', 'Enter an email address'),
  }))
  const to = form.values.to.trim()
  const { letter, setLanguage } = useLetter(useWrittenLanguage(to))
  // English stands in as long as there is no letter to tell the language.
  const language = letter?.language ?? 'en'
  const send = useMutation({
    mutationFn: async () => {
      // Drawing the page and loading the PDF code run side by side, and that code is fetched only
      // when somebody sends.
      const [{ number, page }, { paperAsPdf }] = await Promise.all([
        draw(saleId, language),
        import('~/modules/exchange/services/pdf/paperAsPdf'),
      ])
      // A data URL is a header, a comma and the content; only the content is sent.
      const paper = (await dataUrlOf(await paperAsPdf(page, number))).split(',')[1] ?? ''
      await callFunction('send-receipt', { saleId, to, paper, language })
    },
    onSuccess: () => {
      // The dialog closes on success alone, so after a failure the address is still there for
      // another try.
      showToast({ title: t('receipt.sent', 'The receipt was sent to {{address}}', { address: to }) })
      onClose()
    },
    meta: { failureTitle: t('receipt.notSent', 'The receipt could not be sent') },
  })
  const title = t('receipt.mail', 'Email receipt')
  return (
    <Dialog
      title={title}
      size="sm"
      onClose={onClose}
      action={{ label: title, onClick: () => form.check() && send.mutate(), loading: send.isPending }}
    >
      <TextField type="email" label={t('receipt.address', 'Email address')} required {...form.field('to')} />
      <span className="-ms-2.5 mt-1 block">
        <LetterLanguage value={language} onChange={setLanguage} />
      </span>
    </Dialog>
  )
}
