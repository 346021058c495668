import { Activity, Suspense, useState, type ReactNode } from 'react'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useAwaitsCode } from '~/packages/core/identity/useAwaitsCode'

const SecondFactorScreen = lazyWithRetry(() =>
  import('~/modules/auth/services/secondFactor/SecondFactorScreen').then((file) => file.SecondFactorScreen),
)

/** Keeps every signed-in page closed until the code of the authenticator is entered, in this tab or another. */
export function SecondFactorGate({ children }: { children: ReactNode }) {
  const isWaiting = useAwaitsCode()
  // Whoever signs in again while they work finds what they were typing.
  const [wasOpen, setOpen] = useState(!isWaiting)
  if (!isWaiting && !wasOpen) setOpen(true)
  return (
    <>
      {wasOpen && <Activity mode={isWaiting ? 'hidden' : 'visible'}>{children}</Activity>}
      {isWaiting && (
        <Suspense fallback={null}>
          <SecondFactorScreen />
        </Suspense>
      )}
    </>
  )
}
