/*
 * Replaces a person's password, or has a reset mail sent for those who can't give the current one.
 * Submitting starts a chain: the typed texts are checked in the browser, the server confirms the
 * current password, and a person with a verified second factor proves that as well before
 * savePassword runs. The steps share the typed texts and the problems per field, both held in the
 * card's state, and each step starts only once the one before it has passed. The reset mail is a
 * call of its own that uses none of the typed texts.
 */
import { useMutation } from '@tanstack/react-query'
import { Check, Circle } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { savePassword } from '~/modules/auth/services/passwords/savePassword'
import { SecondFactorDialog } from '~/modules/auth/services/secondFactor/SecondFactorDialog'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { useBackendAuth } from '~/packages/core/identity/useBackendAuth'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { FormSection } from '~/shared/ui/FormSection'
import { PasswordField } from '~/shared/ui/PasswordField'
import { showToast } from '~/shared/ui/showToast'
import { meetsPasswordRules, passwordRules } from './passwordRules'

/**
 * The form starts from these values and returns to them after a change. The keys also name the
 * fields in problems and in field(), so a new field begins here.
 */
const empty = { current: '', next: '', repeated: '' }
type Typed = typeof empty

export function ChangePasswordCard() {
  const { t } = useTranslation('ui-settings')
  const { user } = useAuthUser()
  const { session } = useBackendAuth()
  const [typed, setTyped] = useState(empty)
  const [problems, setProblems] = useState<Partial<Typed>>({})
  const [isProving, setProving] = useState(false)
  // An enrolment that was begun but not finished doesn't count. Without a session or a list of
  // factors this is false, and the change then goes ahead without the dialog.
  const hasFactor = session?.user.factors?.some(({ status }) => status === 'verified') ?? false

  const applyPasswordChange = useMutation({
    mutationFn: () => savePassword(typed.next),
    meta: { failureTitle: t('common:settingsSecurity.failedToUpdatePassword', 'Failed to update password') },
    // The texts are cleared only on success, so after a failure the person can try again without
    // typing them anew.
    onSuccess: () => {
      setTyped(empty)
      showToast({
        title: t('security.passwordChanged', 'Password changed'),
        text: t('security.passwordChangedText', 'Your other devices ask for the new one'),
      })
    },
    // Closes the dialog after a failure too. Where none was open, this changes nothing.
    onSettled: () => setProving(false),
  })
  const check = useMutation({
    mutationFn: () => callFunction('check-password', { password: typed.current }),
    meta: { failureTitle: t('common:settingsSecurity.failedToUpdatePassword', 'Failed to update password') },
    // A wrong password is an ordinary answer with is_right false, not a failed call, so it becomes
    // a message at its field and the chain ends there. A right one leads to the dialog or straight
    // to saving.
    onSuccess: ({ is_right }) => {
      if (!is_right) setProblems({ current: t('i18n.currentPasswordIsIncorrect', 'Current password is incorrect') })
      else if (hasFactor) setProving(true)
      else applyPasswordChange.mutate()
    },
  })

  // Builds the problems afresh on each submit, and later spreads win. With "Kiln2026!" as the new
  // password and an empty repetition, the mismatch is set first and then replaced by the message
  // that the field is required. With both empty there is no mismatch, so only the last spread
  // marks the repetition.
  const submitPasswordChange = () => {
    const missing = t('security.fieldRequired', 'This field is required')
    const found: Partial<Typed> = {
      ...(!typed.current && { current: missing }),
      ...(!meetsPasswordRules(typed.next) && {
        next: typed.next
          ? t('security.passwordDoesNotMeetRequirements', 'Password does not meet all requirements below')
          : missing,
      }),
      ...(typed.next !== typed.repeated && { repeated: t('security.passwordsDontMatch', "Passwords don't match") }),
      ...(!typed.repeated && { repeated: missing }),
    }
    setProblems(found)
    // Counts keys, not messages. That works on this fresh object, while the problems in state can
    // hold keys whose value is undefined after an edit.
    if (Object.keys(found).length === 0) check.mutate()
  }
  const field = (name: keyof Typed) => ({
    value: typed[name],
    problem: problems[name],
    onChange: (value: string) => {
      setTyped((now) => ({ ...now, [name]: value }))
      // Typing removes the message of this field alone; the others stay until they are edited or
      // the form is submitted again.
      setProblems((now) => ({ ...now, [name]: undefined }))
    },
  })

  return (
    <FormSection columns={1} title={t('security.password', 'Password')}>
      <form action={submitPasswordChange} className="grid grid-cols-1 gap-4 sm:grid-cols-2">
        {/* Password managers file the new password under this address. */}
        <input type="email" autoComplete="username" value={user?.email ?? ''} readOnly hidden />
        <PasswordField
          label={t('security.currentPassword', 'Current password')}
          autoComplete="current-password"
          {...field('current')}
        />
        <span className="hidden sm:block" />
        <PasswordField
          label={t('security.newPassword', 'New password')}
          autoComplete="new-password"
          {...field('next')}
        />
        <PasswordField
          label={t('security.repeatPassword', 'Repeat the new password')}
          autoComplete="new-password"
          {...field('repeated')}
        />
        <ul className="grid grid-cols-1 gap-1 text-xs sm:col-span-2 sm:grid-cols-2">
          {passwordRules.map(({ words, isMet }) => {
            // Judged on the text as it stands now, so the list ticks off while typing, by the same
            // rules that submitting applies.
            const isDone = isMet(typed.next)
            const Icon = isDone ? Check : Circle
            return (
              <li
                key={words.key}
                className={classes('flex items-center gap-2', isDone ? 'text-green-text' : 'text-muted-foreground')}
              >
                <Icon size={14} aria-hidden />
                {t(words.key, words.english)}
                {isDone && <span className="sr-only">{t('security.ruleMet', 'done')}</span>}
              </li>
            )
          })}
        </ul>
        <div className="flex flex-wrap items-center gap-2 sm:col-span-2">
          <Button type="submit" loading={check.isPending || applyPasswordChange.isPending}>
            {t('security.changePassword', 'Change password')}
          </Button>
          {user?.email && <ResetMail email={user.email} />}
        </div>
      </form>
      {isProving && (
        <SecondFactorDialog
          text={t('security.provePassword', 'Then your password changes.')}
          onVerified={() => applyPasswordChange.mutate()}
          onClose={() => setProving(false)}
        />
      )}
    </FormSection>
  )
}

/** For people who forgot their password, or never had one. */
function ResetMail({ email }: { email: string }) {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const sendPasswordResetEmail = useMutation({
    mutationFn: () => callFunction('request-password-reset', { email, workspaceId }),
    meta: { failureTitle: t('security.failedToSendResetEmail', 'Failed to send reset email') },
    // The server reports a refusal inside a successful answer, so error has to be looked at here
    // as well. The default covers an answer without a provider.
    onSuccess: ({ error, provider = 'SSO' }) => {
      if (error === 'oauth_only') {
        // The lookup falls back to the raw name: "azure" reads as Microsoft, a provider outside
        // the table appears as it was sent, and a missing one as SSO.
        const title = t(
          'security.passwordResetOauthOnly',
          "This account signs in with {{provider}} — there's no password to reset.",
          { provider: providerNames[provider] ?? provider },
        )
        showToast({ kind: 'error', title })
      } else if (error) {
        showToast({ kind: 'error', title: error })
      } else {
        showToast({ title: t('security.passwordResetEmailSent', 'Password reset email sent to {{email}}', { email }) })
      }
    },
  })
  return (
    <Button variant="ghost" loading={sendPasswordResetEmail.isPending} onClick={() => sendPasswordResetEmail.mutate()}>
      {t('security.forgotten', 'Forgot your password?')}
    </Button>
  )
}

/** As people know the providers that the sign-in service names. */
export const providerNames: Record<string, string | undefined> = {
  google: 'Google',
  azure: 'Microsoft',
  apple: 'Apple',
}
