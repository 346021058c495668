import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { StrengthSegments } from '~/shared/ui/StrengthSegments'
import { measurePasswordStrength, type StrengthLevel } from '~/modules/legal/vault/tools/measurePasswordStrength'

const looks: Record<StrengthLevel, { label: Text; bar: string }> = {
  'very-weak': { label: text('passwords:strength.very-weak', 'Very weak'), bar: 'bg-red' },
  weak: { label: text('passwords:strength.weak', 'Weak'), bar: 'bg-orange' },
  fair: { label: text('passwords:strength.fair', 'Fair'), bar: 'bg-amber' },
  strong: { label: text('passwords:strength.strong', 'Strong'), bar: 'bg-green' },
  'very-strong': { label: text('passwords:strength.very-strong', 'Very strong'), bar: 'bg-green' },
}

/** How hard a password is to guess, by its bits. */
export function PasswordStrengthBar({ password }: { password: string }) {
  const { t } = useTranslation('passwords')
  if (!password) return null
  const { score, level, entropyBits: bits } = measurePasswordStrength(password)
  const { label, bar } = looks[level]
  return (
    <output className="grid gap-1.5 text-xs text-muted-foreground">
      <StrengthSegments reached={score + 1} bar={bar} />
      <span className="flex justify-between gap-2">
        <span>{t(label.key, label.english)}</span>
        <span className="tnum">{t('strength.entropy', '{{bits}} bits', { bits })}</span>
      </span>
    </output>
  )
}
