import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate, useSearchParams } from 'react-router'
import { backendClient } from '~/packages/db/backendClient'
import { AppLogoMark } from '~/shared/ui/AppLogoMark'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { ownPath } from './ownPath'

export function SignInScreen() {
  const { t } = useTranslation('auth')
  const navigate = useNavigate()
  const [query] = useSearchParams()
  const [email, setEmail] = useState('')
  const [password, setPassword] = useState('')
  const signIn = useMutation({
    mutationFn: async () => {
      const { error } = await backendClient.auth.signInWithPassword({ email, password })
      if (error) throw error
    },
    onSuccess: () => navigate(ownPath(query.get('redirect')) ?? '/home'),
    meta: { tellsFailure: true },
  })

  return (
    <main className="flex min-h-dvh flex-col items-center justify-center bg-background px-4">
      <AppLogoMark size={40} />
      <h1 className="heading mt-6 text-2xl">{t('signIn.title', 'Sign in to Zorvex')}</h1>
      <form action={() => signIn.mutate()} className="mt-8 grid w-full max-w-100 gap-4">
        <TextField
          size="lg"
          label={t('signIn.email', 'Email address')}
          type="email"
          name="email"
          autoComplete="username"
          autoFocus
          value={email}
          onChange={setEmail}
        />
        <TextField
          size="lg"
          label={t('signIn.password', 'Password')}
          type="password"
          name="password"
          autoComplete="current-password"
          value={password}
          onChange={setPassword}
          problem={signIn.error?.message}
        />
        <Button type="submit" variant="primary" size="lg" loading={signIn.isPending}>
          {t('signIn.submit', 'Sign in')}
        </Button>
      </form>
    </main>
  )
}
