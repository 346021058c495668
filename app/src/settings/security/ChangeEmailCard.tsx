import { colon } from '~/packages/core/languages/colon'
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { isWrongEmail } from '~/packages/core/people/isEmail'
import { callFunction } from '~/packages/db/callFunction'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { PasswordField } from '~/shared/ui/PasswordField'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

/** Where people give their account another address. Who signs in by a provider has the address that they have there. */
export function ChangeEmailCard() {
  const { t } = useTranslation('ui-settings')
  const { user } = useAuthUser()
  const missing = t('security.fieldRequired', 'This field is required')
  const form = useForm({ newEmail: '', password: '' }, ({ newEmail, password }) => ({
    newEmail:
      (!newEmail.trim() && missing) ||
      (isWrongEmail(newEmail) && t('team.emailWrong', 'This is not a complete address')) ||
      (newEmail.trim().toLowerCase() === user?.email?.toLowerCase() &&
        t('profile.emailHelp', 'You sign in with this address')),
    password: !password && missing,
  }))
  const change = useMutation({
    mutationFn: () => callFunction('change-own-email', form.values),
    onSuccess: (answer) => {
      if (answer.status === 'wrong_password') {
        showToast({ kind: 'error', title: t('i18n.currentPasswordIsIncorrect', 'Current password is incorrect') })
      } else {
        form.reset()
        showToast({
          title: t('team.addressWaits', 'New address waits to be confirmed'),
          text: t('team.mailSentTo', 'Sent to {{email}}', { email: answer.email }),
        })
      }
    },
  })
  const providers: unknown = user?.app_metadata.providers
  if (!user?.email || (Array.isArray(providers) && providers.some((name) => name !== 'email'))) return null
  return (
    <FormSection
      columns={1}
      title={t('profile.email', 'Email address')}
      text={`${t('profile.emailHelp', 'You sign in with this address')}${colon()}${user.email}`}
    >
      <form
        action={() => {
          if (form.check()) change.mutate()
        }}
        className="grid grid-cols-1 gap-4 sm:grid-cols-2"
      >
        <TextField label={t('security.newEmail', 'New email address')} type="email" {...form.field('newEmail')} />
        {form.values.newEmail && (
          <PasswordField
            label={t('security.currentPassword', 'Current password')}
            {...form.field('password')}
            autoComplete="current-password"
          />
        )}
        <div className="sm:col-span-2">
          <Button type="submit" loading={change.isPending}>
            {t('security.changeEmail', 'Change email address')}
          </Button>
        </div>
      </form>
    </FormSection>
  )
}
