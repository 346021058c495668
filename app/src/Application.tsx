import { QueryClientProvider } from '@tanstack/react-query'
import { LucideProvider } from 'lucide-react'
import { useEffect } from 'react'
import { RouterProvider } from 'react-router'
import { AuthProvider } from '~/modules/auth/services/AuthProvider'
import { finishStart } from '~/packages/core/boot/finishStart'
import { queryClient } from './queryClient'
import { router } from './router'

/** What stands around all pages. */
export function Application() {
  useEffect(finishStart, [])
  return (
    <QueryClientProvider client={queryClient}>
      <LucideProvider strokeWidth={1.5} absoluteStrokeWidth>
        <AuthProvider>
          <RouterProvider router={router} />
        </AuthProvider>
      </LucideProvider>
    </QueryClientProvider>
  )
}
