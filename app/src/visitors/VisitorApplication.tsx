import { MutationCache, QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { LucideProvider } from 'lucide-react'
import { useEffect, type ReactNode } from 'react'
import { finishStart } from '~/packages/core/boot/finishStart'
import { prepareToasts } from '~/shared/ui/showToast'

const loadNotices = () => import('~/shared/notices/showFailure')
/** After what the page is opened for. Words about a lost connection must be here before it is lost. */
const headStart = 3000

const queryClient = new QueryClient({
  // What cannot be sent fails at once, instead of waiting unseen for a connection.
  defaultOptions: { mutations: { networkMode: 'always' } },
  mutationCache: new MutationCache({
    onError: (error, _values, _result, { meta }) => {
      if (meta?.tellsFailure) return
      void loadNotices().then((file) => file.showFailure(error, meta?.failureTitle))
    },
  }),
})

/** What stands around each page for people outside. */
export function VisitorApplication({ children }: { children: ReactNode }) {
  useEffect(() => {
    finishStart()
    const timer = setTimeout(() => {
      prepareToasts()
      loadNotices().catch(() => undefined)
    }, headStart)
    return () => clearTimeout(timer)
  }, [])
  return (
    <QueryClientProvider client={queryClient}>
      <LucideProvider strokeWidth={1.5} absoluteStrokeWidth>
        {children}
      </LucideProvider>
    </QueryClientProvider>
  )
}
