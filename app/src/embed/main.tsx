import { QueryClientProvider } from '@tanstack/react-query'
import { LucideProvider } from 'lucide-react'
import { Suspense } from 'react'
import { createRoot } from 'react-dom/client'
import { queryClient } from '~/app/src/queryClient'
import { RootErrorBoundary } from '~/app/src/RootErrorBoundary'
import { EmbedShell } from './EmbedShell'
import { installDomMutationGuards } from '~/packages/core/boot/domMutationGuards'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { templatePreviewPath } from '~/packages/core/hosts/templatePreview'
import { finishStart } from '~/packages/core/boot/finishStart'
import { followLanguage } from '~/packages/core/languages/followLanguage'
import { applyEmbedTheme } from '~/packages/core/theme/applyEmbedTheme'
import { KitProvider } from '~/shared/ui/KitProvider'
import '~/app/src/styles.css'

const EmbedTemplatePreview = lazyWithRetry(() =>
  import('~/modules/create/services/embed/EmbedTemplatePreview').then((file) => file.EmbedTemplatePreview),
)

installDomMutationGuards()
applyEmbedTheme()

/** The page that other sites show within their own. Nobody is signed in here; the secret in the address opens one project. */
void followLanguage(['common', 'editor', 'templates', 'projects']).then(() => {
  const [, token = ''] = /^\/embed\/([^/]+)/.exec(location.pathname) ?? []
  createRoot(document.getElementById('root')!).render(
    <RootErrorBoundary>
      <QueryClientProvider client={queryClient}>
        <LucideProvider strokeWidth={1.5} absoluteStrokeWidth>
          <KitProvider>
            {location.pathname === templatePreviewPath ? (
              <Suspense>
                <EmbedTemplatePreview />
              </Suspense>
            ) : (
              <EmbedShell token={token} />
            )}
          </KitProvider>
        </LucideProvider>
      </QueryClientProvider>
    </RootErrorBoundary>,
  )
  finishStart()
})
