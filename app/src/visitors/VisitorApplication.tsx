import { MutationCache, QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { LucideProvider } from 'lucide-react'
import { useEffect, type ReactNode } from 'react'
import { finishStart } from '~/packages/core/boot/finishStart'

const queryClient = new QueryClient({
  mutationCache: new MutationCache({
    onError: (error, _values, _result, { meta }) => {
      if (meta?.tellsFailure) return
      void import('~/shared/notices/showFailure').then((file) => file.showFailure(error, meta?.failureTitle))
    },
  }),
})

/** What stands around each page for people outside. */
export function VisitorApplication({ children }: { children: ReactNode }) {
  useEffect(finishStart, [])
  return (
    <QueryClientProvider client={queryClient}>
      <LucideProvider strokeWidth={1.5} absoluteStrokeWidth>
        {children}
      </LucideProvider>
    </QueryClientProvider>
  )
}
