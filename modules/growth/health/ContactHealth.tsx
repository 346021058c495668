import { useQuery } from '@tanstack/react-query'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { StateBadge } from '~/shared/records/states'
import { Button } from '~/shared/ui/Button'
import { riskLevelOf, riskLevels } from './health'
import { contactStateQuery } from './healthData'
import { useCustomerHealth, useHealthWords } from './useCustomerHealth'

/** How likely a contact is to leave, in one line at the side of their page. */
export function ContactHealth({ recordId }: PartProps) {
  const { t } = useTranslation('health')
  const { data: state } = useQuery(contactStateQuery(useWorkspaceId(), recordId))
  const { canEdit } = useCrmRights()
  const { analyse } = useCustomerHealth()
  const words = useHealthWords()
  if (state === undefined || (state === null && !canEdit)) return null
  return (
    <div className="shrink-0 border-t px-5 py-3 text-sm">
      <div className="flex min-h-7 items-center gap-2">
        <span className="font-semibold">{t('health', 'Health')}</span>
        {state && <StateBadge states={riskLevels} state={riskLevelOf(state.churn_risk ?? 0)} stored={null} />}
        <span className="flex-1" />
        {canEdit && (
          <Button variant="link" size="sm" onClick={() => analyse({ contact_id: recordId })} loading={false}>
            {state ? t('analyseAgain', 'Analyze again') : t('analyse', 'Analyze')}
          </Button>
        )}
      </div>
      {state && <p className="text-muted-foreground">{state.key_signals.map(words.signal).join(' · ')}</p>}
    </div>
  )
}
