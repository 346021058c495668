import { Suspense, useSyncExternalStore } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { isLoggingOut, onLoggingOut } from '~/packages/core/identity/signOut'

const SigningOutScreen = lazyPart(() =>
  import('~/modules/auth/services/frame/SigningOutScreen').then((file) => file.SigningOutScreen),
)

/** Covers the page from "Sign out" on. What is open below stays until it has been saved. */
export function SigningOut() {
  const isLeaving = useSyncExternalStore(onLoggingOut, isLoggingOut)
  if (!isLeaving) return null
  return (
    <Suspense>
      <div className="fixed inset-0 z-toast">
        <SigningOutScreen />
      </div>
    </Suspense>
  )
}
