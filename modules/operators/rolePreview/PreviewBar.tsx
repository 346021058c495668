/*
 * Tells which role is being previewed and offers the way out. Leaving sets the shared preview role
 * to null, and since RolePreviewBanner renders this bar only while a role is set, the bar
 * disappears with it.
 */
import { Eye, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useRolePreview } from '~/packages/core/rights/rolePreview'
import { Button } from '~/shared/ui/Button'
import { useRoleName } from './useRoleName'

export function PreviewBar({ role }: { role: string }) {
  const { t } = useTranslation('admin')
  const { setPreviewRole } = useRolePreview()
  const nameOf = useRoleName()
  // Used twice: the visible words are hidden on narrow screens, where the aria-label still gives
  // the button its name.
  const exit = t('rolePreview.exit', 'Exit preview')
  return (
    <output className="flex min-h-10 shrink-0 items-center gap-2.5 bg-amber-soft px-4 py-1 text-sm text-amber-text md:px-6">
      <Eye size={16} className="shrink-0" aria-hidden />
      <span className="min-w-0 flex-1">
        {t(
          'rolePreview.banner',
          'Previewing the console as the {{role}} role — menus are filtered to what that role sees. Exit preview to restore full access.',
          { role: nameOf(role) },
        )}
      </span>
      <Button size="sm" icon={X} aria-label={exit} onClick={() => setPreviewRole(null)}>
        <span className="max-md:hidden">{exit}</span>
      </Button>
    </output>
  )
}
