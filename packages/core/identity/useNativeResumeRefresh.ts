import { useEffect } from 'react'
import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { ensureBackendSession } from './bootstrapSession'

type AppPlugin = {
  addListener: (
    event: 'appStateChange',
    listener: (state: { isActive: boolean }) => void,
  ) => Promise<{ remove: () => Promise<void> }>
}

/** A phone lets an application sleep past the life of its token: whoever comes back goes on with a new one. */
export function useNativeResumeRefresh(): void {
  useEffect(() => {
    const listening = nativePlugin<AppPlugin>('App')
      ?.addListener('appStateChange', ({ isActive }) => void (isActive && ensureBackendSession()))
      .catch(() => undefined)
    return () => void listening?.then((listener) => listener?.remove())
  }, [])
}
