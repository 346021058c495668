/*
 * Turns the code of a join link into a workspace offer and follows how the person stands with that
 * workspace. The standing drives the view: a member is taken to the workspace, a request waits for
 * a decision, a refusal offers another account, and no standing at all leads to the join form or
 * the ways to sign in. Joining does not choose the next view itself. It reads the link again, and
 * the new standing does so.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { RoadButton, RoadLink } from '~/modules/auth/services/frame/RoadLink'
import { SigningOutScreen } from '~/modules/auth/services/frame/SigningOutScreen'
import { SecondFactorGate } from '~/modules/auth/services/SecondFactorGate'
import { useAuth } from '~/modules/auth/services/useAuth'
import { isLoggingOut } from '~/packages/core/identity/signOut'
import { LoginLoadingScreen } from '~/modules/auth/services/signIn/LoginLoadingScreen'
import { joinByLink, joinLinkQuery, type JoinLink } from './invitationData'
import { prepareWelcome, redirectToJoinedWorkspace } from '~/modules/auth/services/joining/joinedWorkspace'
import { JoinForm } from './JoinForm'
import { OfferCard } from './OfferCard'
import { OfferLoading } from './OfferLoading'
import { OtherAccount } from './OtherAccount'
import { WaysIn } from './WaysIn'

/** Where a join link leads, which anybody may have who was given it. */
export function JoinScreen() {
  const { t } = useTranslation('invite')
  const { code = '' } = useParams()
  const { user, loading } = useAuth()
  // Held back until the session is known, since the user's id goes into the query and the standing
  // in its answer concerns that user. Without the wait, a signed-in person could first be read as
  // a visitor.
  const query = useQuery({ ...joinLinkQuery(code, user?.id), enabled: !loading })
  const link = query.data

  if (isLoggingOut()) return <SigningOutScreen />
  if (!link) return <OfferLoading query={query} />
  // An unknown link carries no workspace to show, so it ends here, before the second-factor gate.
  if (link.status === 'unknown') {
    return (
      <BrandedAuthCard
        title={t('linkOff', 'This link is not in use')}
        text={t('linkOffText', 'It may have been switched off. Ask the person who gave it to you for a new one.')}
      >
        <RoadButton to="/auth/login">{t('login:signIn.submit', 'Sign in')}</RoadButton>
      </BrandedAuthCard>
    )
  }
  return (
    <SecondFactorGate>
      <OpenLink code={code} link={link} onAnswer={() => query.refetch()} />
    </SecondFactorGate>
  )
}

type Props = {
  code: string
  link: JoinLink
  /** Reads again how things stand. */
  onAnswer: () => Promise<unknown>
}

function OpenLink({ code, link, onAnswer }: Props) {
  const { t } = useTranslation('invite')
  const { user } = useAuth()
  const { workspace, role, require_approval, signup_heading, signup_subtext, standing } = link
  // True for somebody who was a member on arrival, and also once a join has gone through and the
  // link was read again.
  const isMember = standing === 'accepted'
  // Redirecting is a side effect and so has to stay out of rendering. The dependencies keep it
  // from starting again on each new render while the opening screen is shown.
  useEffect(() => {
    if (isMember) void redirectToJoinedWorkspace(workspace.id)
  }, [isMember, workspace.id])

  // The link is read again whatever the answer was, so a refusal also reaches the screen through
  // the standing. Awaiting that keeps the button busy until the new state is there.
  const join = async () => {
    const answer = await joinByLink(code)
    // A request that waits for approval prepares the welcome too, not just a join that took effect
    // at once.
    if (answer.status === 'ok' || answer.status === 'requested') prepareWelcome(answer)
    await onAnswer()
  }
  const name = workspace.name
  if (isMember) return <LoginLoadingScreen message={t('opening', 'Opening {{workspace}}…', { workspace: name })} />
  if (standing === 'requested') {
    return (
      <BrandedAuthCard
        title={t('requestSent', 'Request sent')}
        text={t(
          'requestWaits',
          'An administrator of {{workspace}} will decide. This page then continues by itself, and we write to {{email}}.',
          {
            workspace: name,
            email: user?.email,
          },
        )}
      >
        <OfferCard workspace={workspace} role={role} />
        <p className="text-center text-sm">
          <RoadLink to="/home">{t('leave', 'Go to Zorvex')}</RoadLink>
        </p>
      </BrandedAuthCard>
    )
  }
  // Texts for the standings that remain, as members and waiting requests have returned above. A
  // new standing needs either an entry here or a branch of its own before this point.
  const refusals = {
    denied: t('denied', 'An administrator of {{workspace}} declined your request.', { workspace: name }),
    other_domain: t('otherDomain', 'This link does not work for {{email}}. Use your work address.', {
      email: user?.email,
    }),
  }
  return (
    <BrandedAuthCard
      title={signup_heading || t('joinTitle', 'Join {{workspace}}', { workspace: name })}
      text={standing ? refusals[standing] : signup_subtext}
    >
      <OfferCard workspace={workspace} role={role} />
      {standing ? (
        <OtherAccount email={user?.email} />
      ) : user ? (
        <JoinForm user={user} label={require_approval ? t('ask', 'Ask to join') : t('join', 'Join')} onJoin={join} />
      ) : (
        <WaysIn />
      )}
    </BrandedAuthCard>
  )
}
