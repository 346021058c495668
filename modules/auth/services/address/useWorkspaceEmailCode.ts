/*
 * Runs the sending and checking of a code for a workspace address. Sending stores a pending record
 * with the address, the expiry and the time of the request; the countdown and whether the code
 * field is open are worked out from that record and a ticking clock. Verifying clears the record,
 * refreshes the queries on the address and calls onComplete after a short pause. The record is
 * persisted per workspace, so a reload finds the same wait and the same open code.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { errorMessageOf, normalizeBackendError, raised } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { isCodeOpen, secondsToWait, type PendingVerification } from './workspaceEmail'

const none: PendingVerification | null = null
/** So long the success stays in view. */
const shown = 2500

/** The time to the second, while somebody waits. */
function useSeconds(isWaiting: boolean): number {
  const [now, setNow] = useState(() => Date.now())
  useEffect(() => {
    // Nobody waiting means no timer, so the returned time then stands still at the last tick.
    if (!isWaiting) return undefined
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [isWaiting])
  return now
}

type Wish = {
  workspaceId: string
  email: string
  /** What has to be done before the first mail, such as storing the address. */
  onBefore?: () => Promise<void>
  onComplete: () => void
}

/** Has a code mailed to the address of the workspace, and checks it. A reload changes nothing. */
export function useWorkspaceEmailCode({ workspaceId, email: typedEmail, onBefore, onComplete }: Wish) {
  const { t } = useTranslation('welcome')
  const queryClient = useQueryClient()
  // Pending records store this trimmed, lower-case form, so a different capital or a stray space
  // does not make it another address.
  const email = typedEmail.trim().toLowerCase()
  const [pending, setPending] = usePersistedState<PendingVerification | null>(
    `zorvex:workspace_email:${workspaceId}`,
    none,
  )
  const [code, setCode] = useState('')
  const [isVerified, setVerified] = useState(false)
  // Typing another address ends the countdown at once, since the record belongs to the earlier
  // one.
  const isSameAddress = pending?.email === email
  // The clock starts with the record, and its first tick comes a second later. If the time was
  // last read at second 0 and the code was asked for at second 40, Math.max takes 40, so the wait
  // is not counted from 0.
  const now = useSeconds(isSameAddress && !isVerified)
  // The clock may have stood still since the code was asked for.
  const countdown = isSameAddress ? secondsToWait(pending, Math.max(now, pending.lastRequestedAt)) : 0
  // Matches by prefix: queries whose key goes on after the workspace id are refreshed too.
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['workspace-email', workspaceId] })

  // Gives the timer the newest onComplete without making it a dependency, so a parent that passes
  // a new function on each render does not restart the pause.
  const complete = useEffectEvent(onComplete)
  useEffect(() => {
    if (!isVerified) return undefined
    // Leaving the page within these 2500 ms cancels the call.
    const timer = setTimeout(() => complete(), shown)
    return () => clearTimeout(timer)
  }, [isVerified])

  const tellNotSent = (text: string) =>
    showToast({ kind: 'error', title: t('address.notSent', 'Failed to send code'), text })
  const send = useMutation({
    // If onBefore fails, no mail is requested and the failure ends in onError like any other.
    mutationFn: async () => {
      await onBefore?.()
      return callFunction('send-workspace-verification', { workspaceId, email })
    },
    meta: { tellsFailure: true },
    // An address that was confirmed already skips the code and the success view, and completes
    // right after the refresh. Otherwise a reused code also starts a new wait, because
    // lastRequestedAt is set to now either way.
    onSuccess: async ({ alreadyVerified, reused, expiresAt }) => {
      if (alreadyVerified) {
        await refresh()
        return onComplete()
      }
      setCode('')
      setPending({ email, expiresAt, lastRequestedAt: Date.now() })
      showToast(
        reused
          ? {
              title: t('address.reused', 'Code already sent'),
              text: t('address.reusedText', 'Use the most recent code in your inbox at {{email}}', { email }),
            }
          : {
              title: t('address.sent', 'Code sent!'),
              text: t('address.sentText', 'Check your inbox at {{email}}', { email }),
            },
      )
    },
    // A message is taken from the error only if its code equals raised; other errors get the
    // general text, and the details go to the console.
    onError: (error) => {
      console.error('Failed to send verification code:', error)
      // Only a refusal says itself what helps.
      const said = normalizeBackendError(error).code === raised ? errorMessageOf(error, '') : ''
      tellNotSent(said || t('address.notSentText', 'Please try again in a moment'))
    },
  })
  // A click during a running request or a countdown does nothing. A malformed address and an empty
  // one get different messages, and neither reaches the server.
  const sendWorkspaceVerificationCode = () => {
    if (send.isPending || countdown > 0) return
    if (email && !isEmail(email)) return tellNotSent(t('address.noAddress', 'Enter an email address'))
    if (email) return send.mutate()
    showToast({
      kind: 'error',
      title: t('address.missing', 'Missing email'),
      text: t('address.missingText', 'Please refresh and try again.'),
    })
  }

  const verify = useMutation({
    // Takes the code as an argument, so it does not depend on the code state having been updated.
    mutationFn: async (typed: string) => {
      const { success } = await callFunction('verify-workspace-email', { workspaceId, code: typed })
      // An answer that says nothing confirms nothing.
      if (!success) throw new Error('')
    },
    meta: { tellsFailure: true },
    // The two states change together, before the refresh is awaited, so the success shows without
    // waiting for the server.
    onSuccess: async () => {
      setVerified(true)
      setPending(null)
      await refresh()
    },
    // Only the typed code is emptied. The pending record stays, so the person can try again
    // without a new mail.
    onError: (error) => {
      console.error('Verification failed:', error)
      setCode('')
      showToast({
        kind: 'error',
        title: t('address.wrong', 'Invalid code'),
        text: errorMessageOf(error, '') || t('address.wrongText', 'Please check the code and try again'),
      })
    },
  })
  // A caller may pass the text it just received, as code still holds the former value until the
  // next render. Anything but six characters is ignored, and so is a second call while one runs.
  const verifyWorkspaceEmailCode = (typed = code) => {
    if (!verify.isPending && typed.length === 6) verify.mutate(typed)
  }

  return {
    code,
    setCode,
    countdown,
    isVerified,
    isOpen: isCodeOpen(pending, email, now),
    isSending: send.isPending,
    isVerifying: verify.isPending,
    sendWorkspaceVerificationCode,
    verifyWorkspaceEmailCode,
  }
}
