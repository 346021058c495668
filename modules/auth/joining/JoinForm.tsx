/*
 * Shows the button that completes a join and, for an account that still lacks a password, the
 * fields that must be filled in first. What to ask comes from useNewcomer, and the caller supplies
 * the join itself. Submitting saves the password and any name, then runs the join, in that order.
 * An error from either step appears below the button.
 */
import type { User } from '@supabase/supabase-js'
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadForm } from '~/modules/auth/services/frame/RoadForm'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { NewPasswordFields } from '~/modules/auth/services/passwords/NewPasswordFields'
import { newPasswordProblem } from '~/modules/auth/services/passwords/passwordStrength'
import { savePassword } from '~/modules/auth/services/passwords/savePassword'
import { signInFailure } from '~/modules/auth/services/signIn/signInFailure'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { useNewcomer } from '~/modules/auth/services/joining/useNewcomer'

type Props = {
  user: User
  /** What the button says. */
  label: string
  /**
   * The button stays busy until this promise settles, and a rejection is shown as the form's
   * problem.
   */
  onJoin: () => Promise<void>
}

/** The last step into a workspace. An account that began with a mailed link gets its name and password here. */
export function JoinForm({ user, label, onJoin }: Props) {
  const { t } = useTranslation('signup')
  const { isChecking, needsPassword, needsName } = useNewcomer(user)
  // Remembers that the password was saved. If the join fails after that, the fields go away and
  // the next try only joins.
  const [isPasswordSet, setPasswordSet] = useState(false)
  const [name, setName] = useState('')
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')
  const asksPassword = needsPassword && !isPasswordSet
  // A name is asked only together with a password. An account that has its password is not stopped
  // here for a missing name.
  const asksName = asksPassword && needsName

  const join = useMutation({
    mutationFn: async () => {
      if (asksPassword) {
        // The name travels with the password in one call. When it was not asked for, an empty
        // object is sent, so no blank name is passed on.
        await savePassword(password, asksName ? { full_name: name.trim() } : {})
        setPasswordSet(true)
      }
      await onJoin()
    },
    meta: { tellsFailure: true },
  })
  // With both asked, a name of two spaces trims to nothing and the form is not ready. "Ana" and a
  // password pair without a problem make it ready. When no password is asked, it is ready at once.
  const isReady = !asksPassword || ((!asksName || name.trim() !== '') && !newPasswordProblem(password, repeated))

  // Until the check is done it is unknown which fields are needed, so a busy button holds the
  // place.
  if (isChecking) {
    return (
      <Button variant="primary" size="lg" loading>
        {label}
      </Button>
    )
  }
  return (
    <RoadForm isReady={isReady} onSubmit={() => join.mutate()}>
      {(isTried) => (
        <>
          {asksName && (
            <TextField
              size="lg"
              label={t('name', 'Your name')}
              name="name"
              autoComplete="name"
              autoFocus
              value={name}
              onChange={setName}
              problem={
                isTried && !name.trim() ? t('nameMissing', 'Your colleagues need a name to know you by') : undefined
              }
            />
          )}
          {asksPassword && (
            <>
              {/* Password managers file the new password under this address. */}
              <input type="email" autoComplete="username" value={user.email ?? ''} readOnly hidden />
              <NewPasswordFields
                {...{ password, repeated, isTried }}
                onPassword={setPassword}
                onRepeated={setRepeated}
                autoFocus={!asksName}
              />
            </>
          )}
          <Button type="submit" variant="primary" size="lg" autoFocus={!asksPassword} loading={join.isPending}>
            {label}
          </Button>
          <FormProblem text={join.error ? wordsOf(t, signInFailure(join.error).text) : undefined} />
        </>
      )}
    </RoadForm>
  )
}
