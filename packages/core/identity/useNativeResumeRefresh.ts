import { useEffect } from 'react'
import { listenToPhone } from '~/packages/core/boot/nativePlugin'
import { ensureBackendSession } from './bootstrapSession'

let checking: Promise<unknown> | undefined

function checkTokenOnResume(): void {
  checking ??= ensureBackendSession()
    .catch((error: unknown) => console.warn('The sign-in could not be renewed:', error))
    .finally(() => (checking = undefined))
}

/** A phone lets an application sleep past the life of its token: whoever comes back goes on with a new one. */
export function useNativeResumeRefresh(): void {
  useEffect(
    () =>
      listenToPhone<{ isActive: boolean }>('App', 'appStateChange', ({ isActive }) => {
        if (isActive) checkTokenOnResume()
      }),
    [],
  )
}
