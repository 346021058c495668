import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { BackToList } from '~/shared/ui/BackToList'

/** The way back to all reports, before the title of one; an arrow on phones. */
export function ReportsLink() {
  const { t } = useTranslation('reports')
  return (
    <>
      <span className="sm:hidden">
        <BackToList href="/finance/reports" label={t('nav:reports', 'Reports')} />
      </span>
      <Link
        to="/finance/reports"
        className="touch-target relative text-sm text-muted-foreground hover:text-foreground max-sm:hidden"
      >
        {t('nav:reports', 'Reports')} /
      </Link>
    </>
  )
}
