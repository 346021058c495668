import { useMutation } from '@tanstack/react-query'
import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { EmailField } from '~/modules/auth/services/frame/EmailField'
import { isEmail } from '~/packages/core/people/isEmail'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { PolicyLinks } from '~/modules/auth/services/frame/PolicyLinks'
import { RoadForm } from '~/modules/auth/services/frame/RoadForm'
import { useTypedEmail } from '~/modules/auth/services/frame/RoadLink'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { NewPasswordField } from '~/modules/auth/services/passwords/NewPasswordField'
import { shortestPassword } from '~/modules/auth/services/passwords/passwordStrength'
import { useAuth } from '~/modules/auth/services/useAuth'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { dataRegions } from '~/packages/db/routingRegion'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { signInFailure } from '~/modules/auth/services/signIn/signInFailure'
import { verifyEmailPath } from '~/modules/auth/services/signIn/unconfirmed'

const RegionChoice = lazyPart(() =>
  import('~/modules/auth/services/regions/RegionChoice').then((file) => file.RegionChoice),
)

type Props = {
  redirect: string | null
  /** The address, where it was asked for on the same page. */
  typedEmail?: string
}

export function SignUpForm({ redirect, typedEmail }: Props) {
  const { t } = useTranslation('signup')
  const { signUp } = useAuth()
  const navigate = useNavigate()
  const [name, setName] = useState('')
  const known = useTypedEmail()
  const [email, setEmail] = useState(typedEmail ?? known)
  const [password, setPassword] = useState('')

  const create = useMutation({
    mutationFn: async () => {
      const { error } = await signUp({ name: name.trim(), email: email.trim(), password, redirect })
      if (error) throw error
    },
    meta: { tellsFailure: true },
    onSuccess: () => {
      const wish = redirect ? `&redirect=${encodeURIComponent(redirect)}` : ''
      return navigate(verifyEmailPath(email.trim()) + wish)
    },
  })
  const isReady = name.trim() !== '' && isEmail(email) && password.length >= shortestPassword

  return (
    <RoadForm isReady={isReady} onSubmit={() => create.mutate()}>
      {(isTried) => (
        <>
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
          <EmailField value={email} onChange={setEmail} isTried={isTried} />
          <NewPasswordField value={password} onChange={setPassword} isTried={isTried} />
          {dataRegions.length > 1 && (
            <Suspense fallback={null}>
              <RegionChoice />
            </Suspense>
          )}
          <Button type="submit" variant="primary" size="lg" loading={create.isPending}>
            {t('submit', 'Create account')}
          </Button>
          <p className="flex flex-wrap justify-center gap-x-3 gap-y-1 text-sm text-muted-foreground">
            {t('whatHolds', 'By creating an account, you agree to:')}
            <PolicyLinks />
          </p>
          <FormProblem text={create.error ? wordsOf(t, signInFailure(create.error).text) : undefined} />
        </>
      )}
    </RoadForm>
  )
}
