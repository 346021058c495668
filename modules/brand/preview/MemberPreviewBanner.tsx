import { Eye } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readSupportViewSession } from '~/packages/core/workspace/supportView'
import { endMemberPreview } from '~/modules/brand/services/memberPreview'
import { Button } from '~/shared/ui/Button'

/** Says that an administrator looks at the workspace as a member, for as long as that goes on. */
export function MemberPreviewBanner() {
  const { t } = useTranslation('nav')
  const view = readSupportViewSession()
  if (view?.initiatorType !== 'workspace_admin') return null
  return (
    <output className="flex min-h-10 shrink-0 items-center gap-2.5 bg-amber-soft px-4 py-1 text-sm text-amber-text md:px-6">
      <Eye size={16} className="shrink-0" aria-hidden />
      <span className="min-w-0 flex-1">
        {view.groupName
          ? t('memberPreview.ofGroup', 'You are looking at this workspace as a member of {{group}}', {
              group: view.groupName,
            })
          : t('memberPreview.banner', 'You are looking at this workspace as an ordinary member')}
      </span>
      <Button size="sm" onClick={endMemberPreview}>
        {t('memberPreview.exit', 'End preview')}
      </Button>
    </output>
  )
}
