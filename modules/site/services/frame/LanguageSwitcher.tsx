/*
 * A menu of the languages the site is written in, with the current one checked. Choosing another
 * stores the choice and then loads the matching address as a new page, so the order counts:
 * whatever must happen on this page comes before the navigation.
 */
import { Languages } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { rememberSiteLanguage, SITE_LANGUAGES, switchedAddress } from '~/modules/site/services/languages'
import { goOnIn, writtenLanguages } from '~/modules/site/services/loadSiteBundle'
import { useSitePlace } from '~/modules/site/services/SitePlace'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'

/** Leads to the same place of the page in another language. */
export function LanguageSwitcher() {
  const { t } = useTranslation('site')
  const { language } = useSitePlace()
  return (
    <DropdownMenu
      align="end"
      trigger={
        <IconButton icon={Languages} iconSize={18} size="lg" label={t('aria.switchLanguage', 'Switch language')} />
      }
      entries={writtenLanguages.map((code) => ({
        label: SITE_LANGUAGES[code],
        mark: <span className="w-10 text-xs text-subtle-foreground uppercase">{code}</span>,
        checked: code === language,
        onSelect() {
          // Choosing the current language would only load the same page again.
          if (code === language) return
          // Must run before `location.assign`, which leaves this document behind.
          rememberSiteLanguage(code)
          goOnIn(code)
          // A new document, so that nothing of the former language stays.
          location.assign(switchedAddress(location, code))
        },
      }))}
    />
  )
}
