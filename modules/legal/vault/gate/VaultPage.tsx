import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'

/** The page as a whole, where no collection is open. */
export function VaultPage({ actions, children }: { actions?: ReactNode; children: ReactNode }) {
  const { t } = useTranslation('passwords')
  return (
    <Page title={t('page.title', 'Password Manager')} actions={actions} width="page">
      <p className="mb-6 max-w-read text-sm text-muted-foreground">
        {t(
          'page.subtitle',
          'Share team credentials securely — encrypted end-to-end, disclosed only to the people you choose.',
        )}
      </p>
      {children}
    </Page>
  )
}
