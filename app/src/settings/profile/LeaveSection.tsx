import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { MemberLeaveControl } from '~/shared/people/MemberLeaveControl'
import { RemovalDialog } from '~/shared/people/RemovalDialog'
import { useReasonToStay } from '~/shared/people/useReasonToStay'
import { FormSection } from '~/shared/ui/FormSection'

/** Where anybody leaves the workspace that is open. */
export function LeaveSection() {
  const { t } = useTranslation('ui-settings')
  const userId = useUserId()
  const { members } = useWorkspaceMembers()
  const { currentWorkspace } = useCurrentWorkspace()
  const member = members.find(({ user_id }) => user_id === userId)
  const reasonToStay = useReasonToStay(member)
  const [isLeaving, setLeaving] = useState(false)
  if (!member || !currentWorkspace) return null
  return (
    <FormSection
      columns={1}
      title={t('profile.leave', 'Leave {{workspace}}', { workspace: currentWorkspace.name })}
      text={t('profile.leaveText', 'Your work stays with the team.')}
    >
      <MemberLeaveControl reasonToStay={reasonToStay} onLeave={() => setLeaving(true)} />
      {isLeaving && <RemovalDialog member={member} isSelf onClose={() => setLeaving(false)} />}
    </FormSection>
  )
}
