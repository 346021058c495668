import { ChevronRight, Users } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

/** Leads administrators to what their team makes and shares. */
export function TeamActivityLink() {
  const { t } = useTranslation('glinto')
  if (!useModuleAccess().isAdminOrOwner) return null
  return (
    <Link
      to="/create/glinto/team"
      className="flex w-full items-center gap-3 rounded-lg border bg-card px-4 py-3 text-sm font-semibold hover:bg-muted"
    >
      <Users size={16} className="shrink-0 text-muted-foreground" aria-hidden />
      <span className="min-w-0 flex-1">{t('team.linkLabel', 'Team activity')}</span>
      <ChevronRight size={16} className="shrink-0 text-muted-foreground rtl:-scale-x-100" aria-hidden />
    </Link>
  )
}
