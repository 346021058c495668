import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import type { Member } from '~/packages/core/people/membersData'
import { Button } from '~/shared/ui/Button'
import { RemovalDialog } from './RemovalDialog'
import { useReasonToStay } from './useReasonToStay'

/** Lets the signed-in member leave the workspace, or says why they are needed. */
export function MemberLeaveControl({ member }: { member: Member }) {
  const { t } = useTranslation('ui-settings')
  const reason = useReasonToStay(member)
  const [isAsked, setAsked] = useState(false)
  if (reason) {
    return (
      <p className="text-sm">
        <span className="font-medium">{reason.label}</span>
        <span className="block text-muted-foreground">{reason.text}</span>
      </p>
    )
  }
  return (
    <div>
      <Button onClick={() => setAsked(true)}>{t('team.leave', 'Leave')}</Button>
      {isAsked && <RemovalDialog member={member} isSelf onClose={() => setAsked(false)} />}
    </div>
  )
}
