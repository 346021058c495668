import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { errorMessageOf } from '~/packages/db/backendError'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { NewPasswordFields } from '~/modules/auth/services/passwords/NewPasswordFields'
import { newPasswordProblem } from '~/modules/auth/services/passwords/passwordStrength'

type Props = {
  isSaving: boolean
  error: Error | null
  onSave: (password: string) => void
  onClose: () => void
}

export function SetPasswordDialog({ isSaving, error, onSave, onClose }: Props) {
  const { t } = useTranslation('common')
  const { user } = useAuthUser()
  const { values, field, check, isTried } = useForm({ password: '', repeated: '' }, ({ password, repeated }) => ({
    password: newPasswordProblem(password, repeated),
  }))
  const save = () => check() && onSave(values.password)
  const said = isNetworkFailure(error) ? '' : errorMessageOf(error, '')
  return (
    <Dialog
      size="sm"
      title={t('setPassword.title', 'Set a password')}
      onClose={onClose}
      action={{ label: t('setPassword.submit', 'Set password'), onClick: save, loading: isSaving }}
    >
      <div className="grid gap-4">
        {/* Password managers file the new password under this address. */}
        <input type="email" autoComplete="username" value={user?.email ?? ''} readOnly hidden />
        <NewPasswordFields
          {...values}
          isTried={isTried}
          onPassword={field('password').onChange}
          onRepeated={field('repeated').onChange}
          autoFocus
        />
        <FormProblem
          text={error ? said || t('setPassword.failed', 'Could not set password. Please try again.') : undefined}
        />
      </div>
    </Dialog>
  )
}
