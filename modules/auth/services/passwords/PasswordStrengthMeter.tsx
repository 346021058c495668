import { Check, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StrengthSegments } from '~/shared/ui/StrengthSegments'
import { passwordRules, passwordScore, strengths } from './passwordStrength'

/** Tells while typing how hard a password is to guess, and what it lacks. */
export function PasswordStrengthMeter({ password }: { password: string }) {
  const { t } = useTranslation('login')
  if (!password) return null
  const score = passwordScore(password)
  const strength = strengths[score]
  return (
    <div className="grid gap-2 text-xs text-muted-foreground">
      <output className="flex items-center gap-3">
        <StrengthSegments reached={score} bar={strength?.bar} />
        <span className="min-w-16 text-end">{strength && t(strength.label.key, strength.label.english)}</span>
      </output>
      <ul className="grid gap-1 sm:grid-cols-2">
        {passwordRules.map(({ label, isMet }) => {
          const isFine = isMet(password)
          const Icon = isFine ? Check : X
          return (
            <li key={label.key} className="flex items-center gap-1.5">
              <Icon
                size={14}
                aria-hidden
                className={isFine ? 'shrink-0 text-green-text' : 'shrink-0 text-subtle-foreground'}
              />
              <span className="sr-only">
                {isFine ? t('passwordRules.met', 'Met') : t('passwordRules.missing', 'Missing')}
              </span>
              {t(label.key, label.english)}
            </li>
          )
        })}
      </ul>
    </div>
  )
}
