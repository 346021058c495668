import { CloudUpload } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { usePendingChanges } from '~/packages/core/offline/usePendingChanges'

/** The changes that wait in this browser. A red mark says that some were refused and need a decision. */
export function PendingSyncBadge() {
  const { t } = useTranslation('common')
  const { pending, refused } = usePendingChanges()
  const count = pending + refused
  if (count === 0) return null
  const label = t('pendingSyncBadge.ariaLabel', '{{count}} pending change(s) queued for sync', { count })
  const refusals = t('pendingSyncBadge.refused', '{{count}} refused', { count: refused })
  return (
    <Link
      to="/settings/offline"
      aria-label={refused > 0 ? `${label}, ${refusals}` : label}
      title={label}
      className="touch-target relative flex h-6 items-center gap-1.5 rounded-full bg-amber-soft px-2.5 text-xs font-medium text-amber-text"
    >
      <CloudUpload size={14} aria-hidden />
      <span className="tnum">{count}</span>
      {refused > 0 && <span className="absolute -end-0.5 -top-0.5 size-2 rounded-full bg-red" />}
    </Link>
  )
}
