/*
 * Turns the shared adminPages list into the panel's links, with labels translated on render. An
 * entry is current when the path equals its address exactly, so the start page is not marked while
 * a page below it is open.
 */
import { useLocation } from 'react-router'
import { FolderEntry } from '~/modules/mail/services/FolderEntry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { addressOfPage, adminPages } from './adminPages'

/** The pages of the console, in the panel. */
export function MailAdminPages() {
  const { t } = useTranslation('mailAdmin')
  const { pathname } = useLocation()
  return (
    <nav aria-label={t('pages', 'Pages')} className="min-h-0 flex-1 overflow-y-auto px-2 pb-2">
      {adminPages.map(({ id, icon, label }) => (
        <FolderEntry
          key={id}
          to={addressOfPage(id)}
          icon={icon}
          label={t(label.key, label.english)}
          isCurrent={pathname === addressOfPage(id)}
        />
      ))}
    </nav>
  )
}
