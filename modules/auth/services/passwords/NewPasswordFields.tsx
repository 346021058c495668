import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PasswordField } from '~/shared/ui/PasswordField'
import { NewPasswordField } from './NewPasswordField'
import { newPasswordProblem } from './passwordStrength'

type Props = {
  password: string
  repeated: string
  onPassword: (password: string) => void
  onRepeated: (password: string) => void
  /** Set once somebody has tried to go on. */
  isTried: boolean
  autoFocus?: boolean
}

/** A new password, typed twice. */
export function NewPasswordFields({ password, repeated, onPassword, onRepeated, isTried, autoFocus }: Props) {
  const { t } = useTranslation('login')
  const isDifferent = isTried && newPasswordProblem(password, repeated) === 'different'
  return (
    <>
      <NewPasswordField
        label={t('newPassword', 'New password')}
        value={password}
        onChange={onPassword}
        isTried={isTried}
        autoFocus={autoFocus}
      />
      <PasswordField
        size="lg"
        label={t('repeatPassword', 'Repeat the password')}
        name="repeat-password"
        autoComplete="new-password"
        value={repeated}
        onChange={onRepeated}
        problem={isDifferent ? t('common:setPassword.mismatch', "Passwords don't match.") : undefined}
      />
    </>
  )
}
