import { ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, Navigate } from 'react-router'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { Page } from '~/shared/ui/Page'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'

/** On phones all pages of the settings. Elsewhere the panel lists them, and the first one opens. */
export function SettingsScreen() {
  const { t } = useTranslation('nav')
  const { sections } = useNavigationSections()
  const hasRail = useMatchMedia('(min-width: 48rem)')
  if (hasRail) return <Navigate to="/settings/profile" replace />
  const groups = sections.find(({ id }) => id === 'settings')?.groups ?? []
  return (
    <Page title={t('settings', 'Settings')}>
      <nav aria-label={t('settings', 'Settings')}>
        {groups.map((group) => (
          <section key={group.id}>
            {group.title && (
              <h2 className="pt-4 pb-1 text-xs font-medium text-subtle-foreground">
                {t(group.title.key, group.title.english)}
              </h2>
            )}
            {group.items.map(({ href, icon: Icon, label, description }) => (
              <Link key={href} to={href} className="ring-inset-focus flex items-center gap-3 border-b py-3">
                <span className="size-5 shrink-0 text-muted-foreground">{Icon && <Icon size={20} aria-hidden />}</span>
                <span className="min-w-0 flex-1">
                  <span className="block text-base font-medium">{t(label.key, label.english)}</span>
                  {description && (
                    <span className="block text-xs text-muted-foreground">
                      {t(description.key, description.english)}
                    </span>
                  )}
                </span>
                <ChevronRight size={16} className="text-subtle-foreground rtl:-scale-x-100" aria-hidden />
              </Link>
            ))}
          </section>
        ))}
      </nav>
    </Page>
  )
}
