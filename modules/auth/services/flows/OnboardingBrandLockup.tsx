import { Link2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ProductLogo } from '~/shared/ui/ProductLogo'
import { classes } from '~/shared/ui/classes'

type Props = { compact?: boolean; className?: string }

/** Both marks, for people who know one of them. */
export function OnboardingBrandLockup({ compact = false, className }: Props) {
  const { t } = useTranslation('onboarding')
  return (
    <span className={classes('flex flex-col items-center gap-2', className)}>
      <span
        data-testid="onboarding-v2-brand-lockup"
        className={classes(
          'inline-flex items-center rounded-full border bg-card shadow-xs',
          compact ? 'h-9 gap-2 px-3' : 'h-11 gap-3 px-4',
        )}
      >
        <img src="/images/glimmora-mark.svg" alt="Glimmora" className="h-5 dark:invert" />
        <Link2 size={16} className="text-subtle-foreground" aria-hidden />
        <ProductLogo size={20} />
      </span>
      <span className="text-xs text-muted-foreground">{t('lockup', 'Glimmora is part of Zorvex')}</span>
    </span>
  )
}
