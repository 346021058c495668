import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Sheet } from '~/shared/ui/Sheet'
import { ProgressContent } from './ProgressContent'

export function GamificationProgressSheet({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('glinto')
  return (
    <Sheet side="bottom" title={t('gamification.yourProgress', 'Your Progress')} onClose={onClose}>
      <ProgressContent />
    </Sheet>
  )
}
