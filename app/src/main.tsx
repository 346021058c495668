import { QueryClient } from '@tanstack/react-query'
import { createRoot } from 'react-dom/client'
import { trackLastUserAction } from '~/packages/core/errors/lastAction'
import { followIdentity } from '~/packages/core/identity/followIdentity'
import { Application } from './Application'
import { RootErrorBoundary } from './RootErrorBoundary'
import './styles.css'

followIdentity()
trackLastUserAction()
const queryClient = new QueryClient({ defaultOptions: { queries: { staleTime: 30_000 } } })

createRoot(document.getElementById('root')!).render(
  <RootErrorBoundary>
    <Application queryClient={queryClient} />
  </RootErrorBoundary>,
)
