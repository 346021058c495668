import { Ban, CircleCheck, CircleX, Hourglass, type LucideIcon } from 'lucide-react'
import { ClosedDocument } from '~/modules/legal/services/signingPage/ClosedDocument'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OpenedSignable, SignableState } from '~/packages/core/signing/openedSignable'

/** Says that the document is signed, or why there is nothing to sign, and whom to ask. */
export function ClosedSignable({ opened }: { opened: OpenedSignable }) {
  const { t } = useTranslation('signing')
  const { state, sender, recipient, completion } = opened
  const { name } = sender
  const reasons: Partial<Record<SignableState, [icon: LucideIcon, title: string, text: string]>> = {
    signed: [
      CircleCheck,
      t('youSigned', 'You have signed'),
      completion || t('signLinkSign.copySent', 'Your copy goes to {{email}}.', { email: recipient.email }),
    ],
    cancelled: [
      Ban,
      t('voided', 'This document was recalled'),
      t('voidedText', '{{name}} has taken it back. There is nothing left to sign.', { name }),
    ],
    expired: [
      Hourglass,
      t('expired', 'The time to sign is over'),
      t('expiredText', '{{name}} can send it to you again.', { name }),
    ],
    declined: [
      CircleX,
      t('signable.declined', 'You have declined this document'),
      t('signable.declinedText', '{{name}} has received your reason.', { name }),
    ],
  }
  const [icon, reason, text] = reasons[state] ?? reasons.cancelled!
  return <ClosedDocument opened={opened} icon={icon} title={reason} text={text} isGood={state === 'signed'} />
}
