import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { passwordScore, strengths } from './passwordStrength'

/** Tells while typing how hard a password is to guess. */
export function PasswordStrengthMeter({ password }: { password: string }) {
  const { t } = useTranslation('login')
  if (!password) return null
  const score = passwordScore(password)
  const strength = strengths[score]
  return (
    <output className="flex items-center gap-3 text-xs text-muted-foreground">
      <span aria-hidden className="flex flex-1 gap-1">
        {[1, 2, 3, 4, 5].map((segment) => (
          <span
            key={segment}
            className={classes('h-1 flex-1 rounded-full', segment <= score ? strength?.bar : 'bg-border')}
          />
        ))}
      </span>
      <span className="min-w-16 text-end">{strength && t(strength.label.key, strength.label.english)}</span>
    </output>
  )
}
