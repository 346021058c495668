import { Suspense, useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { RoadLink, useTypedEmail } from '~/modules/auth/services/frame/RoadLink'
import { keepInvitationPath } from '~/modules/auth/services/joining/invitationPath'
import { useAuth } from '~/modules/auth/services/useAuth'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { signedInAt } from '~/packages/db/omnarSession'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { localText, tabText } from '~/packages/db/textStore'
import { appRequestIn, keepAppRequest } from '~/modules/auth/services/signIn/appRequest'
import { isFlowPreview } from '~/modules/auth/services/signIn/flowRequest'
import { PasswordForm } from '~/modules/auth/services/signIn/PasswordForm'
import { reasonToSignIn } from './reasonToSignIn'
import { ProviderButtons } from '~/modules/auth/services/signIn/ProviderButtons'
import { keepReturnPath } from '~/modules/auth/services/signIn/providerSignIn'
import { SsoErrorScreen } from '~/modules/auth/services/signIn/SsoErrorScreen'
import { useSignInWorkspace } from './useSignInWorkspace'
import { useTrustedApp } from './useTrustedApp'
import { useSignInBrand } from '~/modules/auth/services/frame/useSignInBrand'

const loadOnward = () => import('~/modules/auth/services/signIn/Onward').then((file) => file.Onward)
const Onward = lazyWithRetry(loadOnward)
const WorkspaceGreeting = lazyPart(() => import('./WorkspaceGreeting').then((file) => file.WorkspaceGreeting))

/** What the address asks for must outlive the way to a provider or to the mail. */
function keepWishes(query: URLSearchParams) {
  const request = appRequestIn(query, location.origin)
  keepAppRequest(request)
  keepInvitationPath(query.get('redirect'), tabText, localText)
  return request
}

export function LoginScreen() {
  const { t } = useTranslation('login')
  const { isAuthenticated, loading, session } = useAuth()
  const [query] = useSearchParams()
  // Whoever signs in again before their session ends is still signed in.
  const [before] = useState(() => (query.has('renew') ? getOmnarSession() : null))
  const [request] = useState(() => keepWishes(query))
  const app = useTrustedApp(request)
  const [email, setEmail] = useState(useTypedEmail() || before?.email || '')
  const redirect = query.get('redirect')
  const workspace = useSignInWorkspace()
  const isExpired = query.get('reason') === 'session_expired'
  const reason = workspace || isExpired ? undefined : reasonToSignIn(redirect)
  const product = useSignInBrand().config.name
  const brand = workspace?.name || product
  const ways = workspace?.ways
  // Somebody may have ended the session because the device is lost: it keeps no lists to read without a connection.
  useEffect(() => {
    if (!isExpired) return
    void import('~/packages/core/offline/snapshots')
      .then(({ forgetSnapshots }) => forgetSnapshots())
      .catch(() => undefined)
  }, [isExpired])
  // Comes while the person types.
  useEffect(() => {
    const timer = setTimeout(() => void loadOnward().catch(() => undefined), 1000)
    return () => clearTimeout(timer)
  }, [])

  if (app.isRefused) return <SsoErrorScreen onRetry={app.askAgain} isRetrying={app.isAskingAgain} />
  if (loading || app.isChecking) return null
  const isSigningInAgain = before && session && before.authenticated_at === signedInAt(session)
  if (isAuthenticated && !isSigningInAgain && !isFlowPreview(query)) {
    return (
      <Suspense>
        <Onward wanted={redirect} isForApp={request !== undefined} />
      </Suspense>
    )
  }
  return (
    <BrandedAuthCard
      mark={
        workspace && (
          <Suspense fallback={<span className="block h-8" />}>
            <WorkspaceGreeting workspace={workspace} />
          </Suspense>
        )
      }
      title={reason ? t(reason.title.key, reason.title.english) : t('signIn.title', 'Sign in to {{brand}}', { brand })}
      text={
        isExpired ? (
          t('signIn.expired', 'Your session has expired. Sign in again to continue.')
        ) : workspace?.notes ? (
          <span className="whitespace-pre-line">{workspace.notes}</span>
        ) : (
          reason && t(reason.text.key, reason.text.english)
        )
      }
    >
      {ways?.providers !== false && <ProviderButtons onLeave={() => keepReturnPath(redirect ?? '/home')} />}
      {ways?.password !== false && <PasswordForm email={email} onEmail={setEmail} />}
      <p className="flex justify-between text-sm">
        {ways?.link !== false && (
          <RoadLink to="/auth/sign-in-link" email={email}>
            {t('signIn.byLink', 'Email me a sign-in link')}
          </RoadLink>
        )}
        {ways?.password !== false && (
          <RoadLink to="/auth/forgot-password" email={email}>
            {t('signIn.forgotten', 'Forgot password?')}
          </RoadLink>
        )}
      </p>
      {ways?.sign_up !== false && (
        <p className="mt-4 border-t pt-4 text-center text-sm text-muted-foreground">
          {t('signIn.newHere', 'New to {{brand}}?', { brand: product })}{' '}
          <RoadLink to="/auth/signup" email={email}>
            {t('signIn.createAccount', 'Create an account')}
          </RoadLink>
        </p>
      )}
    </BrandedAuthCard>
  )
}
