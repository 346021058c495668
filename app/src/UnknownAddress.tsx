import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { usePageTitle } from '~/shared/ui/usePageTitle'

/** Says that nothing stands at the address, inside the frame and on pages for people outside. */
export function UnknownAddress({ icon, actions }: { icon: LucideIcon; actions?: ReactNode }) {
  const { t } = useTranslation('common')
  const title = t('unknownPage.title', 'This page does not exist')
  usePageTitle(title)
  return (
    <main className="flex min-w-0 flex-1 flex-col justify-center bg-background">
      <EmptyState
        icon={icon}
        title={title}
        text={t('unknownPage.text', 'It has moved, or the link is incomplete')}
        actions={actions}
      />
    </main>
  )
}
