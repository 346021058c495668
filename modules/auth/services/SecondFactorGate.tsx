import { Suspense, type ReactNode } from 'react'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useAwaitsCode } from '~/packages/core/identity/useAwaitsCode'

const SecondFactorScreen = lazyWithRetry(() =>
  import('~/modules/auth/services/secondFactor/SecondFactorScreen').then((file) => file.SecondFactorScreen),
)

/** Keeps every signed-in page closed until the code of the authenticator is entered, in this tab or another. */
export function SecondFactorGate({ children }: { children: ReactNode }) {
  if (!useAwaitsCode()) return children
  return (
    <Suspense fallback={null}>
      <SecondFactorScreen />
    </Suspense>
  )
}
