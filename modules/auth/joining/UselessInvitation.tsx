/*
 * Explains why an invitation is of no use and offers the next best step. An unknown one leads to
 * sign-in, and a used one opens the workspace for the person it was meant for or asks others to
 * sign in. An expired or withdrawn one offers a mail to the inviter. The cases are tested in that
 * order, and each returns its own card.
 */
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { RoadButton, RoadLink } from '~/modules/auth/services/frame/RoadLink'
import { useAuth } from '~/modules/auth/services/useAuth'
import { Button } from '~/shared/ui/Button'
import type { Invitation } from './invitationData'
import { isSameAddress } from '~/modules/auth/services/joining/invitationPath'
import { redirectToJoinedWorkspace } from '~/modules/auth/services/joining/joinedWorkspace'
import { AskInviter } from './AskInviter'

/** Says why an invitation cannot be taken up, and whom to ask. */
export function UselessInvitation({ invitation }: { invitation: Invitation | { status: 'unknown' } }) {
  const { t } = useTranslation('invite')
  const { user } = useAuth()
  // Must come first: an unknown invitation has nothing but its status, and the fields read below
  // exist only on the others.
  if (invitation.status === 'unknown') {
    return (
      <BrandedAuthCard
        title={t('unknown', 'We cannot find this invitation')}
        text={t('unknownText', 'The link may be incomplete. Copy it from the email again.')}
      >
        <RoadButton to="/auth/login">{t('login:signIn.submit', 'Sign in')}</RoadButton>
      </BrandedAuthCard>
    )
  }
  const { status, workspace, inviter, email } = invitation
  // Only the account with the invited address gets the button into the workspace. A visitor or
  // another account is sent to sign in, with that address passed along.
  if (status === 'accepted') {
    return (
      <BrandedAuthCard
        title={t('joinedAlready', 'This invitation has already been used')}
        text={t('joinedAlreadyText', '{{email}} is already a member of {{workspace}}.', {
          email,
          workspace: workspace.name,
        })}
      >
        {isSameAddress(user?.email, email) ? (
          <OpenJoined workspace={workspace} />
        ) : (
          <RoadButton to="/auth/login" email={email}>
            {t('login:signIn.submit', 'Sign in')}
          </RoadButton>
        )}
      </BrandedAuthCard>
    )
  }
  // Any status other than expired is told as withdrawn here. The name falls back from display name
  // to email address to "an administrator", and without an address the mail button is left out.
  return (
    <BrandedAuthCard
      title={
        status === 'expired'
          ? t('expired', 'This invitation has expired')
          : t('withdrawn', 'This invitation was withdrawn')
      }
      text={t('askInviter', 'Ask {{name}} to invite you to {{workspace}} again.', {
        name: inviter?.display_name || inviter?.email || t('administrator', 'an administrator'),
        workspace: workspace.name,
      })}
    >
      <AskInviter inviter={inviter} workspace={workspace.name} />
      <p className="text-center text-sm">
        <RoadLink to="/auth/login">{t('login:forgotten.back', 'Back to sign-in')}</RoadLink>
      </p>
    </BrandedAuthCard>
  )
}

/**
 * The redirect runs as a mutation just for its pending state, which keeps the button busy while
 * the workspace opens.
 */
function OpenJoined({ workspace }: Pick<Invitation, 'workspace'>) {
  const { t } = useTranslation('invite')
  const open = useMutation({ mutationFn: () => redirectToJoinedWorkspace(workspace.id) })
  return (
    <Button variant="primary" size="lg" autoFocus loading={open.isPending} onClick={() => open.mutate()}>
      {t('open', 'Open {{workspace}}', { workspace: workspace.name })}
    </Button>
  )
}
