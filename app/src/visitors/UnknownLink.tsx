import { Link2Off } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '~/shared/ui/EmptyState'
import { usePageTitle } from '~/shared/ui/usePageTitle'

export function UnknownLink() {
  const { t } = useTranslation('common')
  const title = t('unknownPage.title', 'This page does not exist')
  usePageTitle(title)
  return (
    <main className="flex min-h-dvh flex-col justify-center bg-background">
      <EmptyState
        icon={Link2Off}
        title={title}
        text={t('unknownPage.text', 'It has moved, or the link is not complete')}
      />
    </main>
  )
}
