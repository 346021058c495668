import { Link2Off } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AppLogoMark } from '~/shared/ui/AppLogoMark'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { PasswordField } from '~/shared/ui/PasswordField'

/** What stands in place of a page for people outside that does not open. */
export function ClosedLink({ children }: { children: ReactNode }) {
  return (
    <main className="flex min-h-dvh flex-col items-center justify-center gap-6 bg-background px-4 py-12">
      <AppLogoMark />
      <div className="w-full max-w-100">{children}</div>
    </main>
  )
}

type PromptProps = {
  /** The code with which the last password was refused. */
  problem?: string
  /** Words of the page, in place of the general ones. */
  problems?: Record<string, string>
  title?: string
  text?: string
  placeholder?: string
  /** What the button says. */
  action?: string
  isChecking: boolean
  onSubmit: (password: string) => void
}

export function LinkPassword({ problem, problems: own, isChecking, onSubmit, ...words }: PromptProps) {
  const { t } = useTranslation('common')
  const [password, setPassword] = useState('')
  const problems: Record<string, string> = {
    wrong_password: t('link.wrongPassword', 'That is not the password'),
    too_many_passwords: t('link.tooManyPasswords', 'Too many wrong passwords. Try again in ten minutes'),
    ...own,
  }
  return (
    <ClosedLink>
      <h1 className="heading text-center text-2xl">
        {words.title ?? t('link.passwordTitle', 'This link has a password')}
      </h1>
      <p className="mt-2 text-center text-base text-muted-foreground">
        {words.text ?? t('link.passwordText', 'The person who sent you the link knows it.')}
      </p>
      <form action={() => onSubmit(password)} className="mt-8 grid gap-4">
        <PasswordField
          size="lg"
          label={t('link.password', 'Password')}
          placeholder={words.placeholder}
          autoComplete="off"
          // The only field of a page that asks for nothing else.
          // oxlint-disable-next-line jsx-a11y/no-autofocus
          autoFocus
          value={password}
          onChange={setPassword}
          problem={isChecking || !problem ? undefined : problems[problem]}
        />
        <Button type="submit" size="lg" variant="primary" loading={isChecking} disabled={!password}>
          {words.action ?? t('link.open', 'Open')}
        </Button>
      </form>
    </ClosedLink>
  )
}

export function LinkEnded({ title }: { title?: string }) {
  const { t } = useTranslation('common')
  return (
    <ClosedLink>
      <EmptyState
        icon={Link2Off}
        title={title ?? t('link.ended', 'This link no longer works')}
        text={t('link.askForNew', 'Ask the person who sent it for a new one.')}
      />
    </ClosedLink>
  )
}
