import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

type Props = {
  /** Why the member can't leave. */
  reasonToStay?: { label: string; text: string }
  /** Asks before the member leaves. */
  onLeave: () => void
}

/** Lets the signed-in member leave the workspace, or says why they are needed. */
export function MemberLeaveControl({ reasonToStay, onLeave }: Props) {
  const { t } = useTranslation('ui-settings')
  if (reasonToStay) {
    return (
      <p className="text-sm">
        <span className="font-medium">{reasonToStay.label}</span>
        <span className="block text-muted-foreground">{reasonToStay.text}</span>
      </p>
    )
  }
  return (
    <div>
      <Button onClick={onLeave}>{t('team.leave', 'Leave')}</Button>
    </div>
  )
}
