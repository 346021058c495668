import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useStripeKeyStatus } from '~/modules/growth/services/useStripeKeyStatus'
import { chosenCompany, useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useMailContacts } from '~/modules/growth/services/useMailContacts'
import { buildInvoiceEmailMessage } from '~/packages/core/documents/buildInvoiceEmailMessage'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { splitSignature } from '~/packages/core/mail/signatureBlock'
import { useMailSignature } from '~/shared/signatures/useMailSignature'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { htmlToText } from '~/shared/markup/htmlToText'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { useToday } from '~/shared/ui/useToday'
import type { ComposedMail } from '~/shared/writing/composer/composedMail'
import { EmailComposer } from '~/shared/writing/EmailComposer'
import type { WholeInvoice } from './invoicesData'
import { useInvoiceActions } from './useInvoiceActions'

/** The editor may write the same text in other markup, and the signature comes by itself. */
const wordsOf = ({ bodyHtml, ...mail }: ComposedMail) =>
  JSON.stringify({ ...mail, text: htmlToText(splitSignature(bodyHtml).body) })

/** The mail with which an invoice goes out: all of it is there, and can be changed. */
export function SendInvoice({ invoice, onClose }: { invoice: WholeInvoice; onClose: () => void }) {
  const { t } = useTranslation('sales')
  const today = useToday()
  const workspaceId = useWorkspaceId()
  const people = useMailContacts(workspaceId)
  const signature = useMailSignature(workspaceId, undefined)
  const { isConnected } = useStripeKeyStatus()
  const { entities } = useSelectedEntity()
  const { send } = useInvoiceActions()
  const [selfCopy, setSelfCopy] = useState(false)
  const { contact, company, invoice_number: number, currency, due_date: dueDate, status } = invoice
  const seller = chosenCompany(entities, invoice.entity_id)
  const [firstName] = (contact?.full_name ?? '').split(' ')
  const amount = (status === 'paid' ? invoice.total : (invoice.amount_due ?? invoice.total)) ?? 0
  const isOwed = status !== 'paid' && amount > 0
  const sellerName = seller?.legal_name || seller?.entity_name
  const isCorrected = status !== 'draft' && (invoice.corrected_at ?? '') > (invoice.sent_at ?? '')
  const message = buildInvoiceEmailMessage({
    firstName,
    number,
    amount,
    currency: currency ?? 'USD',
    dueDate,
    isLate: Boolean(dueDate && dueDate < today),
    isPaid: status === 'paid',
    isAttached: true,
    known: isCorrected ? 'corrected' : status === 'draft' ? null : 'same',
  })
  // The mail asks for what was owed when it was opened.
  const [isOwedThere] = useState(isOwed)
  /** What it began with, and what it has become. */
  const written = useRef<{ first: ComposedMail; last: ComposedMail }>(undefined)
  const close = async () => {
    const isChanged = written.current && wordsOf(written.current.first) !== wordsOf(written.current.last)
    const isMeant =
      !isChanged ||
      (await askToConfirm({
        title: t('invoices.leaveMail', 'Discard this mail?'),
        text: t('invoices.leaveMailText', 'What you have changed is not kept.'),
        action: t('common:discard', 'Discard'),
      }))
    if (isMeant) onClose()
  }
  const paragraphs = [message, sellerName].filter(Boolean).join('\n').split('\n\n')
  return (
    <EmailComposer
      open
      onClose={() => void close()}
      onChange={(mail) => {
        written.current = { first: written.current?.first ?? mail, last: mail }
      }}
      title={t('invoices.sendTitle', 'Send {{number}}', { number })}
      contacts={people.contacts}
      onSearch={people.search}
      defaultTo={contact?.email || company?.email || ''}
      signature={signature.html}
      defaultSubject={[`${isCorrected ? 'Corrected invoice' : 'Invoice'} ${number ?? ''}`.trim(), sellerName]
        .filter(Boolean)
        .join(' from ')}
      defaultBody={paragraphs.map((text) => `<p>${escapeMarkup(text).replaceAll('\n', '<br>')}</p>`).join('')}
      onRealSend={async ({ bodyHtml, ...mail }) => {
        const isMeant =
          isOwedThere === isOwed ||
          (await askToConfirm({
            title: t('invoices.paidMeanwhile', 'What is owed for {{number}} has changed', { number }),
            text: t(
              'invoices.paidMeanwhileText',
              'That was while this mail was open. Read it again before you send it.',
            ),
            action: t('invoices.sendAnyway', 'Send anyway'),
            danger: false,
          }))
        if (!isMeant) return
        // The mail must not promise a payment by card that cannot be made.
        if (isConnected && isOwed && !invoice.stripe_invoice_id) {
          await callFunction('stripe-create-invoice', { invoiceId: invoice.id, workspaceId })
        }
        await send.mutateAsync({ invoice, mail: { ...mail, html: bodyHtml, message: htmlToText(bodyHtml), selfCopy } })
        onClose()
      }}
      note={<Checkbox label={t('invoices.selfCopy', 'Copy to me')} value={selfCopy} onChange={setSelfCopy} />}
    />
  )
}
