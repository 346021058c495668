/*
 * Shows the site's links, the language and theme switches and one way into the app in a sheet.
 * Whether it is open is state of the header: `onClose` unmounts it, and so each link calls it too,
 * or the sheet would stay over the page just opened.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SiteLink } from '~/modules/site/services/SitePlace'
import { Sheet } from '~/shared/ui/Sheet'
import { LanguageSwitcher } from './LanguageSwitcher'
import { ThemeToggle } from './ThemeToggle'
import { useHasSession } from './useHasSession'

/**
 * The address of each pair also serves as its React key, so no address may occur twice.
 */
type Props = { links: readonly (readonly [to: string, label: string])[]; onClose: () => void }

/** The menu on phones. */
export function SiteMenu({ links, onClose }: Props) {
  const { t } = useTranslation('site')
  const hasSession = useHasSession()
  return (
    <Sheet title="Zorvex" onClose={onClose}>
      <nav aria-label={t('aria.mainNavigation', 'Main navigation')} className="grid gap-2 px-5 py-8">
        {links.map(([to, label]) => (
          <SiteLink key={to} to={to} onClick={onClose} className="heading py-2 text-2xl">
            {label}
          </SiteLink>
        ))}
      </nav>
      <div className="flex items-center gap-2 border-t px-5 py-6">
        <LanguageSwitcher />
        <ThemeToggle />
        <span className="flex-1" />
        <a href={hasSession ? '/home' : '/auth/login'} className="site-link">
          {hasSession ? t('nav.open', 'Open Zorvex') : t('nav.signIn', 'Sign in')}
        </a>
      </div>
    </Sheet>
  )
}
