import { Link2Off, Lock } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { signInAddress } from '~/packages/core/identity/signInAddress'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { AppLogoMark } from '~/shared/ui/AppLogoMark'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { PasswordField } from '~/shared/ui/PasswordField'

function ClosedPage({ children }: { children: ReactNode }) {
  return (
    <main className="flex min-h-dvh flex-col items-center justify-center gap-6 bg-background px-4 py-12">
      <AppLogoMark />
      <div className="w-full max-w-100">{children}</div>
    </main>
  )
}

type PromptProps = { problem?: string; isChecking: boolean; onSubmit: (password: string) => void }

export function PasswordPrompt({ problem, isChecking, onSubmit }: PromptProps) {
  const { t } = useTranslation('sharing')
  const [password, setPassword] = useState('')
  return (
    <ClosedPage>
      <h1 className="heading text-center text-2xl">{t('viewer.passwordTitle', 'This design has a password')}</h1>
      <p className="mt-2 text-center text-base text-muted-foreground">
        {t('viewer.passwordText', 'Whoever sent you the link knows it.')}
      </p>
      <form action={() => onSubmit(password)} className="mt-8 grid gap-4">
        <PasswordField
          size="lg"
          label={t('viewer.password', 'Password')}
          autoComplete="off"
          // The only field of a page that asks for nothing else.
          // oxlint-disable-next-line jsx-a11y/no-autofocus
          autoFocus
          value={password}
          onChange={setPassword}
          problem={isChecking ? undefined : problem}
        />
        <Button type="submit" size="lg" variant="primary" loading={isChecking} disabled={!password}>
          {t('viewer.open', 'Open design')}
        </Button>
      </form>
    </ClosedPage>
  )
}

export function InvitedOnly() {
  const { t } = useTranslation('sharing')
  const email = getOmnarSession()?.email
  return (
    <ClosedPage>
      <EmptyState
        icon={Lock}
        title={t('viewer.invitedOnly', 'Only invited people can open this design')}
        text={
          email
            ? t('viewer.askForInvitation', 'Ask whoever sent you the link to invite {{email}}.', { email })
            : t('viewer.signInFirst', 'Sign in with the address to which the invitation was sent.')
        }
        actions={
          !email && (
            <Button variant="primary" onClick={() => location.assign(signInAddress(location))}>
              {t('viewer.signIn', 'Sign in')}
            </Button>
          )
        }
      />
    </ClosedPage>
  )
}

export function LinkEnded({ title }: { title: string }) {
  const { t } = useTranslation('sharing')
  return (
    <ClosedPage>
      <EmptyState
        icon={Link2Off}
        title={title}
        text={t('viewer.askForLink', 'Ask whoever sent it to you for a new one.')}
      />
    </ClosedPage>
  )
}
