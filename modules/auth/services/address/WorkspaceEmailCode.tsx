/*
 * Draws the three stages of confirming an address: a button to send a code, the field for it, and
 * the confirmation. All state and both actions come from useWorkspaceEmailCode; this component
 * only picks the view that fits.
 */
import { CircleCheck } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { useWorkspaceEmailCode } from './useWorkspaceEmailCode'

/** Confirms the address of a workspace by a code that goes there. */
export function WorkspaceEmailCode(props: Parameters<typeof useWorkspaceEmailCode>[0]) {
  const { t } = useTranslation('welcome')
  // What is left over in act are the two actions, sending and verifying.
  const { code, setCode, countdown, isVerified, isOpen, isSending, isVerifying, ...act } = useWorkspaceEmailCode(props)
  // Has to come before the check of isOpen. Success clears the pending code on which isOpen rests,
  // so the other order could offer to send a code again after the address was confirmed.
  if (isVerified) {
    return (
      <output className="flex items-center justify-center gap-2 py-4 text-base font-medium">
        <CircleCheck size={20} className="text-green-text" aria-hidden />
        {t('address.confirmed', 'Your address is confirmed')}
      </output>
    )
  }
  // The countdown matters here too: a code may no longer be open while the wait for the next one
  // still runs.
  if (!isOpen) {
    return (
      <Button
        variant="primary"
        size="lg"
        loading={isSending}
        disabled={countdown > 0}
        onClick={act.sendWorkspaceVerificationCode}
      >
        {countdown > 0
          ? t('address.wait', 'Send a new code in {{seconds}} s', { seconds: countdown })
          : t('address.send', 'Send a code to this address')}
      </Button>
    )
  }
  // Sending again stays possible beside the field, under the same countdown as the first send.
  return (
    <div className="grid justify-center justify-items-center gap-4">
      <OneTimeCode
        autoFocus
        label={t('address.code', 'The code from the email')}
        value={code}
        onChange={setCode}
        onComplete={act.verifyWorkspaceEmailCode}
        disabled={isVerifying}
      />
      <Button variant="link" loading={isSending} disabled={countdown > 0} onClick={act.sendWorkspaceVerificationCode}>
        {countdown > 0
          ? t('address.wait', 'Send a new code in {{seconds}} s', { seconds: countdown })
          : t('address.again', 'Send a new code')}
      </Button>
    </div>
  )
}
