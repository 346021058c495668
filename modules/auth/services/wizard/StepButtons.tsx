/*
 * Draws the row of buttons that ends a step. Going on has no callback: the button is a submit
 * button, so the form around it has to handle the step.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

type Props = {
  label?: string
  loading?: boolean
  /**
   * When left out, no Back button is drawn; while loading it is disabled.
   */
  onBack?: () => void
}

/** At the end of each step: onward, and back to the one before. */
export function StepButtons({ label, loading, onBack }: Props) {
  const { t } = useTranslation('onboarding')
  return (
    <div className="mt-2 flex gap-2">
      {onBack && (
        <Button variant="ghost" size="lg" disabled={loading} onClick={onBack}>
          {t('back', 'Back')}
        </Button>
      )}
      <span className="grid flex-1">
        <Button type="submit" variant="primary" size="lg" loading={loading}>
          {label ?? t('continue', 'Continue')}
        </Button>
      </span>
    </div>
  )
}
