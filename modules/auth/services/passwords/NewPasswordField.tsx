import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PasswordField } from '~/shared/ui/PasswordField'
import { shortestPassword } from './passwordStrength'
import { PasswordStrengthMeter } from './PasswordStrengthMeter'

type Props = {
  value: string
  onChange: (password: string) => void
  /** Set once somebody has tried to go on. */
  isTried: boolean
  label?: string
  autoFocus?: boolean
}

/** Takes a new password and tells how strong it is. */
export function NewPasswordField({ value, onChange, isTried, label, autoFocus }: Props) {
  const { t } = useTranslation('login')
  return (
    <div className="grid gap-2">
      <PasswordField
        size="lg"
        label={label ?? t('password', 'Password')}
        name="new-password"
        autoComplete="new-password"
        autoFocus={autoFocus}
        value={value}
        onChange={onChange}
        problem={
          isTried && value.length < shortestPassword
            ? t('common:setPassword.minLength', 'Password must be at least 8 characters.')
            : undefined
        }
      />
      <PasswordStrengthMeter password={value} />
    </div>
  )
}
