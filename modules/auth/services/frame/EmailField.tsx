import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  value: string
  onChange: (email: string) => void
  /** Set once somebody has tried to go on. */
  isTried: boolean
  /** What to say while nothing is typed, where that needs other words. */
  missing?: string
  autoFocus?: boolean
}

export function EmailField({ value, onChange, isTried, missing, autoFocus }: Props) {
  const { t } = useTranslation('login')
  const whole = t('emailIncomplete', 'Enter the full address, like name@company.com')
  return (
    <TextField
      size="lg"
      label={t('email', 'Email address')}
      type="email"
      name="email"
      autoComplete="username"
      autoFocus={autoFocus}
      value={value}
      onChange={onChange}
      problem={isTried && !isEmail(value) ? (value ? whole : (missing ?? whole)) : undefined}
    />
  )
}
