import { Ban, CircleX, Hourglass, type LucideIcon } from 'lucide-react'
import { ClosedDocument } from '~/modules/legal/services/signingPage/ClosedDocument'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { OpenedSigning, SigningState } from '~/packages/core/signing/openedSigning'

/** Says why there is nothing to sign, and whom to ask. */
export function ClosedSigning({ signing }: { signing: OpenedSigning }) {
  const { t } = useTranslation('signing')
  const { state, sender, signer } = signing
  const { name } = sender
  const reasons: Partial<Record<SigningState, [icon: LucideIcon, title: string, text: string]>> = {
    voided: [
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
      t('declined', 'This document was declined'),
      t('declinedText', 'It is closed for everybody who was asked to sign it.'),
    ],
    waiting: signer.isCopy
      ? [
          Hourglass,
          t('notYet', 'Not everybody has signed yet'),
          t('copyText', 'You get an email with your copy when all have signed.'),
        ]
      : [
          Hourglass,
          t('notYourTurn', 'It is not your turn yet'),
          t('notYourTurnText', 'You get an email when the people before you have signed.'),
        ],
  }
  const [icon, reason, text] = reasons[state] ?? reasons.voided!
  return <ClosedDocument opened={signing} icon={icon} title={reason} text={text} />
}
