import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { LucideProvider } from 'lucide-react'
import { createRoot } from 'react-dom/client'
import { I18nextProvider } from 'react-i18next'
import { RouterProvider } from 'react-router'
import { followIdentity } from '~/packages/core/identity/followIdentity'
import { translations } from '~/packages/core/translations'
import { router } from './router'
import './styles.css'

followIdentity()
const queryClient = new QueryClient({ defaultOptions: { queries: { staleTime: 30_000 } } })

createRoot(document.getElementById('root')!).render(
  <QueryClientProvider client={queryClient}>
    <I18nextProvider i18n={translations}>
      <LucideProvider strokeWidth={1.5} absoluteStrokeWidth>
        <RouterProvider router={router} />
      </LucideProvider>
    </I18nextProvider>
  </QueryClientProvider>,
)
