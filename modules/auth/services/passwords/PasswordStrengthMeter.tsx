import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StrengthSegments } from '~/shared/ui/StrengthSegments'
import { passwordScore, strengths } from './passwordStrength'

/** Tells while typing how hard a password is to guess. */
export function PasswordStrengthMeter({ password }: { password: string }) {
  const { t } = useTranslation('login')
  if (!password) return null
  const score = passwordScore(password)
  const strength = strengths[score]
  return (
    <output className="flex items-center gap-3 text-xs text-muted-foreground">
      <StrengthSegments reached={score} bar={strength?.bar} />
      <span className="min-w-16 text-end">{strength && t(strength.label.key, strength.label.english)}</span>
    </output>
  )
}
