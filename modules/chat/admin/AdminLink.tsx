/*
 * Shows a link to the chat's admin page, or nothing at all.
 */
import { ShieldCheck } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useChatWorkspaceScope } from '~/modules/chat/hosts/chatWorkspace'

/** At the foot of the list, for whoever runs the chat of this workspace. */
export function AdminLink() {
  const { t } = useTranslation('chat')
  const { canAccess } = useModuleAccess()
  const { isDetached } = useChatWorkspaceScope()
  // Stands below all hooks, because React needs the same hooks in the same order at each render. A
  // detached chat hides the link even from people who have the right.
  if (isDetached || !canAccess('members', 'contribute')) return null
  return (
    <Link
      to="/chat/admin"
      className="mx-2 flex h-9 shrink-0 items-center gap-2.5 rounded-md px-2 text-sm text-muted-foreground hover:bg-hover hover:text-foreground pointer-coarse:h-11"
    >
      <span className="flex w-5 justify-center">
        <ShieldCheck size={16} aria-hidden />
      </span>
      {t('nav:manageChat', 'Manage chat')}
    </Link>
  )
}
