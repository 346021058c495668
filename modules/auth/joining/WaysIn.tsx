/*
 * Gives visitors the ways to sign in or open an account, each tied to the page they are on so that
 * they can return to it. Provider buttons come first. Below them, a known address gets a mailed
 * link, with password and sign-up as smaller links, while without an address there are two plain
 * choices. The current path is worked out once and handed to whichever way is shown.
 */
import { useMutation } from '@tanstack/react-query'
import { LogIn, UserPlus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation, useNavigate } from 'react-router'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadLink, useRoad } from '~/modules/auth/services/frame/RoadLink'
import { wordsOf } from '~/modules/auth/services/frame/wordsOf'
import { MailedCode } from '~/modules/auth/services/links/MailedCode'
import { ProviderButtons } from '~/modules/auth/services/signIn/ProviderButtons'
import { keepReturnPath } from '~/modules/auth/services/signIn/providerSignIn'
import { Button } from '~/shared/ui/Button'
import { inviteLinkProblem, sendInviteSignInLink } from './inviteLink'
import { OptionRowButton } from './OptionRowButton'

/**
 * Both are optional, as a join link names no address and has nothing to keep before leaving.
 */
type Props = {
  /** The invited address, where the invitation names one. */
  email?: string
  /** Runs before the browser leaves for a provider. */
  onLeave?: () => void
}

/** For visitors: they sign in or open an account, and come back to the invitation. */
export function WaysIn({ email, onLeave }: Props) {
  const { pathname, search } = useLocation()
  // The query string belongs to it, since an invitation's token lives there: "/page?token=abc" has
  // to come back whole, not as "/page".
  const here = pathname + search
  // Runs the caller's step first, such as keeping the pending invitation, and then stores the
  // return path.
  const leave = () => {
    onLeave?.()
    keepReturnPath(here)
  }
  return (
    <>
      <ProviderButtons onLeave={leave} />
      {email ? <MailedWay email={email} path={here} /> : <OpenWays path={here} />}
    </>
  )
}

function OpenWays({ path }: { path: string }) {
  const { t } = useTranslation('invite')
  const navigate = useNavigate()
  // Both roads are worked out on every render, because hooks cannot be called inside the click
  // handlers that use the results.
  const [login, signup] = [useRoad('/auth/login', path), useRoad('/auth/signup', path)]
  return (
    <>
      <OptionRowButton
        icon={LogIn}
        title={t('signInToJoin', 'Sign in to join')}
        subtitle={t('signInWho', 'With your existing account')}
        action={() => void navigate(login)}
      />
      <OptionRowButton
        icon={UserPlus}
        title={t('login:signIn.createAccount', 'Create an account')}
        subtitle={t('signUpWho', 'If you are new to Zorvex')}
        action={() => void navigate(signup)}
      />
    </>
  )
}

/**
 * Sends the link to the invited address, which the visitor cannot change here. The same address is
 * filled into the password and sign-up links.
 */
function MailedWay({ email, path }: { email: string; path: string }) {
  const { t } = useTranslation('invite')
  // Sending again sets the mutation back to pending, so the confirmation and the code field
  // disappear until the new mail is sent. An earlier error is cleared in the same way.
  const send = useMutation({ mutationFn: () => sendInviteSignInLink(email, path), meta: { tellsFailure: true } })
  return (
    <>
      <Button
        variant={send.isSuccess ? 'secondary' : 'primary'}
        size="lg"
        autoFocus
        loading={send.isPending}
        onClick={() => send.mutate()}
      >
        {send.isSuccess ? t('login:link.again', 'Send it again') : t('login:signIn.byLink', 'Email me a sign-in link')}
      </Button>
      {send.isSuccess && (
        <output className="text-center text-sm text-balance text-green-text">
          {t('linkSentTo', 'A link is on its way to {{email}}. It brings you back here.', { email })}
        </output>
      )}
      {send.isSuccess && <MailedCode email={email} />}
      <FormProblem text={send.error ? wordsOf(t, inviteLinkProblem(send.error)) : undefined} />
      <p className="flex justify-center gap-6 text-sm">
        <RoadLink to="/auth/login" redirect={path} email={email}>
          {t('login:link.usePassword', 'Sign in with a password')}
        </RoadLink>
        <RoadLink to="/auth/signup" redirect={path} email={email}>
          {t('login:signIn.createAccount', 'Create an account')}
        </RoadLink>
      </p>
    </>
  )
}
