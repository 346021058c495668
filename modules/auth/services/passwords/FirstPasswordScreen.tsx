import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadForm } from '~/modules/auth/services/frame/RoadForm'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { signInFailure } from '~/modules/auth/services/signIn/signInFailure'
import { Button } from '~/shared/ui/Button'
import { NewPasswordFields } from './NewPasswordFields'
import { newPasswordProblem } from './passwordStrength'
import { savePassword } from './savePassword'

/** For whoever has a password that others may know: from an administrator, or typed before the address was confirmed. */
export function FirstPasswordScreen({ email }: { email: string }) {
  const { t } = useTranslation('login')
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')
  const save = useMutation({ mutationFn: () => savePassword(password), meta: { tellsFailure: true } })
  return (
    <BrandedAuthCard
      title={t('firstPassword.title', 'Choose your password')}
      text={t(
        'firstPassword.text',
        'Your account was started in another browser. To keep it safe, only the password you choose here works.',
      )}
    >
      <RoadForm isReady={!newPasswordProblem(password, repeated)} onSubmit={() => save.mutate()}>
        {(isTried) => (
          <>
            {/* Password managers file the new password under this address. */}
            <input type="email" autoComplete="username" value={email} readOnly hidden />
            <NewPasswordFields
              {...{ password, repeated, isTried }}
              onPassword={setPassword}
              onRepeated={setRepeated}
              autoFocus
            />
            <Button type="submit" variant="primary" size="lg" loading={save.isPending}>
              {t('firstPassword.submit', 'Save and continue')}
            </Button>
            <FormProblem text={save.error ? wordsOf(t, signInFailure(save.error).text) : undefined} />
          </>
        )}
      </RoadForm>
    </BrandedAuthCard>
  )
}
