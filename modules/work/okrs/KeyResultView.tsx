import { useTranslation } from '~/packages/core/languages/useTranslation'
import { KeyResultDetails } from '~/modules/work/services/KeyResultDetails'
import { BackLink } from './BackLink'

/** One key result of an objective, to which the way back leads. */
export function KeyResultView({ krId, onBack }: { krId: string; onBack: () => void }) {
  const { t } = useTranslation('work')
  return (
    <>
      <BackLink label={t('okrs.one', 'Objective')} onBack={onBack} />
      <div className="max-w-read">
        <KeyResultDetails id={krId} />
      </div>
    </>
  )
}
