import { House, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { usePageTitle } from '~/shared/ui/usePageTitle'

/** Says that nothing stands at the address, inside the frame and on pages for people outside. */
export function UnknownAddress({ icon, onReturn }: { icon: LucideIcon; onReturn: () => unknown }) {
  const { t } = useTranslation('common')
  const title = t('notFound.message', 'Oops! Page not found')
  usePageTitle(title)
  return (
    <main className="flex min-w-0 flex-1 flex-col justify-center bg-background">
      <p className="heading tnum -mb-8 text-center text-3xl text-subtle-foreground">{t('notFound.title', '404')}</p>
      <EmptyState
        isAlone
        icon={icon}
        title={title}
        text={t('notFound.text', 'It has moved, or the link is incomplete')}
        actions={
          <Button variant="primary" icon={House} onClick={onReturn}>
            {t('notFound.returnHome', 'Return to Home')}
          </Button>
        }
      />
    </main>
  )
}
