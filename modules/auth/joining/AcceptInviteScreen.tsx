/*
 * Reads the invitation named by the token in the address and shows what fits its state: a loading
 * card, the reason it can no longer be taken up, or the offer itself. An open offer sits behind
 * the second-factor gate and then depends on who is looking. Another account is asked to switch,
 * the invited account gets the join form, and a visitor gets ways to sign in. Joining sends the
 * token and either leads on to the workspace or has the invitation read again, so that the screen
 * follows its new status.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { SigningOutScreen } from '~/modules/auth/services/frame/SigningOutScreen'
import { SecondFactorGate } from '~/modules/auth/services/SecondFactorGate'
import { useAuth } from '~/modules/auth/services/useAuth'
import { isLoggingOut } from '~/packages/core/identity/signOut'
import { acceptInvitation, invitationQuery, type Invitation } from './invitationData'
import { isSameAddress } from '~/modules/auth/services/joining/invitationPath'
import { prepareWelcome, redirectToJoinedWorkspace } from '~/modules/auth/services/joining/joinedWorkspace'
import { JoinForm } from './JoinForm'
import { OfferCard } from './OfferCard'
import { OfferLoading } from './OfferLoading'
import { OtherAccount } from './OtherAccount'
import { keepPendingInvitation } from '~/modules/auth/services/joining/pendingInvitation'
import { ProvenWay } from './ProvenWay'
import { UselessInvitation } from './UselessInvitation'
import { WaysIn } from './WaysIn'

/** Where the mail of an invitation leads: it says who invites to what, before anything is asked. */
export function AcceptInviteScreen() {
  const token = useSearchParams()[0].get('token') ?? ''
  const { loading } = useAuth()
  const invitation = useQuery(invitationQuery(token))
  const found = invitation.data

  if (isLoggingOut()) return <SigningOutScreen />
  // Waits for the session as well as the invitation, because the offer branches on the user and
  // must not be chosen before that is known.
  if (!found || loading) return <OfferLoading query={invitation} />
  if (found.status !== 'open') return <UselessInvitation invitation={found} />
  return (
    <SecondFactorGate>
      <OpenInvitation token={token} invitation={found} onStale={() => void invitation.refetch()} />
    </SecondFactorGate>
  )
}

type Props = {
  token: string
  invitation: Invitation
  /** The invitation has changed since it was read. */
  onStale: () => void
}

function OpenInvitation({ token, invitation, onStale }: Props) {
  const { t } = useTranslation('invite')
  const { user } = useAuth()
  const proof = useSearchParams()[0].get('proof')
  const { email, role, message, banner_url, workspace, inviter } = invitation
  // A visitor does not count as another account: without a user this is false, and the sign-in
  // ways are shown.
  const isOther = user !== null && !isSameAddress(user.email, email)
  // An empty display name falls back to the email address. If both are missing, the text names
  // only the invited address.
  const name = inviter?.display_name || inviter?.email

  const join = async () => {
    const answer = await acceptInvitation(token)
    // An invitation that was accepted before still leads to the workspace, only without the
    // welcome. Any other answer means it has changed, so it is read again.
    if (answer.status !== 'ok' && answer.status !== 'accepted') return onStale()
    if (answer.status === 'ok') prepareWelcome(answer)
    await redirectToJoinedWorkspace(answer.workspace_id)
  }

  return (
    <BrandedAuthCard
      title={t('joinTitle', 'Join {{workspace}}', { workspace: workspace.name })}
      text={
        isOther
          ? t('otherAddress', 'This invitation is for {{email}}. You are signed in as {{own}}.', {
              email,
              own: user.email,
            })
          : name
            ? t('invitedBy', '{{name}} invites you. The invitation is for {{email}}.', { name, email })
            : t('invited', 'The invitation is for {{email}}.', { email })
      }
    >
      <OfferCard workspace={workspace} role={role} message={message} bannerUrl={banner_url} />
      {isOther ? (
        <OtherAccount email={user.email} />
      ) : user ? (
        <JoinForm user={user} label={t('join', 'Join')} onJoin={join} />
      ) : proof ? (
        <ProvenWay email={email} proof={proof} onLeave={() => keepPendingInvitation(token)} />
      ) : (
        <WaysIn email={email} onLeave={() => keepPendingInvitation(token)} />
      )}
    </BrandedAuthCard>
  )
}
