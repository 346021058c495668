import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Act, useMissingApprovals } from './useDesignGate'

/** Says beside an act in a menu that somebody has to agree first, as long as nobody has. It looks once the menu is open. */
export function MissingApproval({ designId, act }: { designId: string; act: Act }) {
  const { t } = useTranslation('templates')
  const isMissing = useMissingApprovals(designId, { [act]: true })
  return isMissing(act) && t('needsApproval', 'Needs approval')
}
