import { QueryClientProvider } from '@tanstack/react-query'
import { LucideProvider } from 'lucide-react'
import { useEffect } from 'react'
import { I18nextProvider } from 'react-i18next'
import { RouterProvider } from 'react-router'
import { AuthProvider } from '~/modules/auth/services/AuthProvider'
import { finishStart } from '~/packages/core/boot/finishStart'
import { translations } from '~/packages/core/translations'
import { queryClient } from './queryClient'
import { router } from './router'

/** What stands around all pages. */
export function Application() {
  useEffect(finishStart, [])
  return (
    <QueryClientProvider client={queryClient}>
      <I18nextProvider i18n={translations}>
        <LucideProvider strokeWidth={1.5} absoluteStrokeWidth>
          <AuthProvider>
            <RouterProvider router={router} />
          </AuthProvider>
        </LucideProvider>
      </I18nextProvider>
    </QueryClientProvider>
  )
}
