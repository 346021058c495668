import { QueryClientProvider } from '@tanstack/react-query'
import { LucideProvider } from 'lucide-react'
import { Suspense, useEffect } from 'react'
import { RouterProvider } from 'react-router'
import { AuthProvider } from '~/modules/auth/services/AuthProvider'
import { finishStart } from '~/packages/core/boot/finishStart'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { queryClient } from './queryClient'
import { router } from './router'

const NativeListeners = lazyPart(() => import('./native/NativeListeners').then((file) => file.NativeListeners))
// The phone may tell of the tap that opened the application.
if (isNativeShell()) NativeListeners.preload()

/** What stands around all pages. */
export function Application() {
  useEffect(finishStart, [])
  return (
    <QueryClientProvider client={queryClient}>
      <LucideProvider strokeWidth={1.5} absoluteStrokeWidth>
        <AuthProvider>
          <RouterProvider router={router} />
          {isNativeShell() && (
            <Suspense>
              <NativeListeners />
            </Suspense>
          )}
        </AuthProvider>
      </LucideProvider>
    </QueryClientProvider>
  )
}
