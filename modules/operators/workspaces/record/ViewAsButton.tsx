import { ExternalLink } from 'lucide-react'
import { openSupportView, type ViewedWorkspace } from '~/modules/operators/services/openSupportView'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { Button } from '~/shared/ui/Button'
import { nameOfMember, type Member } from './membersData'

/** Shows a workspace with the eyes of one of its members. In a row named "member" it appears when the row is pointed at. */
export function ViewAsButton({ workspace, member }: { workspace: ViewedWorkspace; member: Member }) {
  const { t } = useTranslation('admin')
  const name = nameOfMember(member)
  if (!opensArea(useOperatorAreas(), 'support_views')) return null
  return (
    <span className="opacity-0 group-hover/member:opacity-100 focus-within:opacity-100 pointer-coarse:opacity-100">
      <Button
        size="sm"
        icon={ExternalLink}
        aria-label={t('supportView.viewAsName', 'View as {{name}}', { name })}
        onClick={() => openSupportView(workspace, { member: { id: member.user_id, name } })}
      >
        {t('supportView.viewAs', 'View as')}
      </Button>
    </span>
  )
}
