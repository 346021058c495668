/*
 * Runs a verification in two steps: a code is requested by text or call, then the typed code is
 * checked. Both steps call the same backend function, which gets either a way or a code beside the
 * number's id. A successful send reveals the code field, and filling that field starts the check
 * without a further button. After a good code the number lists are fetched again.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { OneTimeCode } from '~/shared/ui/OneTimeCode'
import { showToast } from '~/shared/ui/showToast'
import { numberLists, type ManagedNumber } from './numbersData'

/** Proves that a number is one's own: a code is sent or read out there. */
export function VerifyNumber({ number }: { number: ManagedNumber }) {
  const { t } = useTranslation('phone')
  const queryClient = useQueryClient()
  const [code, setCode] = useState('')
  // Set by the first successful send and not taken back here, so the field stays while another
  // code is requested. If the first send fails, the opening text remains.
  const [isSent, setSent] = useState(false)
  // One mutation serves both buttons. Its variables hold the way last asked for, so with 'call'
  // pending the spinner shows on the call button alone.
  const send = useMutation({
    mutationFn: (way: 'text' | 'call') => callFunction('twilio-verify-code', { phoneId: number.id, way }),
    onSuccess: () => setSent(true),
    meta: { failureTitle: t('phoneConfig.codeNotSent', 'The code could not be sent') },
  })
  const verify = useMutation({
    // The code comes as an argument from onComplete, so the check doesn't depend on the code state
    // having been rendered yet.
    mutationFn: (typed: string) => callFunction('twilio-verify-code', { phoneId: number.id, code: typed }),
    onSuccess: async () => {
      // Awaited so that the mutation stays pending, and the field disabled, until the lists in use
      // have been refetched; the toast follows.
      await Promise.all(numberLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
      showToast({ title: t('phoneConfig.numberVerified', 'Phone number verified!') })
    },
    // Empties the field after a failure of whatever kind, so the next attempt starts from the
    // first digit.
    onError: () => setCode(''),
    meta: { failureTitle: t('phoneConfig.invalidCode', 'Invalid verification code') },
  })
  return (
    <section className="grid gap-3">
      <p className="text-sm text-muted-foreground">
        {isSent
          ? t('phoneConfig.typeCode', 'Type the six digits that came to {{number}}. They work for ten minutes', {
              number: formatPhoneForDisplay(number.phone_number),
            })
          : t('phoneConfig.proveNumber', 'Confirm that this number is yours: we send a code to it')}
      </p>
      {isSent && (
        <OneTimeCode
          autoFocus
          label={t('phoneConfig.code', 'Code')}
          value={code}
          onChange={setCode}
          disabled={verify.isPending}
          onComplete={(typed) => verify.mutate(typed)}
        />
      )}
      <span className="flex flex-wrap gap-2">
        <Button
          variant={isSent ? undefined : 'primary'}
          loading={send.isPending && send.variables === 'text'}
          onClick={() => send.mutate('text')}
        >
          {isSent ? t('phoneConfig.sendAgain', 'Send again') : t('phoneConfig.sendCode', 'Send code')}
        </Button>
        <Button loading={send.isPending && send.variables === 'call'} onClick={() => send.mutate('call')}>
          {t('phoneConfig.speakCode', 'Call with the code')}
        </Button>
      </span>
    </section>
  )
}
