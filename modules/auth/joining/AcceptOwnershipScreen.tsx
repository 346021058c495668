/*
 * Lets a signed-in person accept, in one go, the apps they are asked to answer for. Visitors are
 * sent to sign in first, and the offers are read only once there is a user behind the
 * second-factor gate. The offers come from two sources, invitations to the address and apps that
 * already list the person, and are shown as one list. Accepting covers both sources, and the
 * number it returns fills the welcome text.
 */
import type { User } from '@supabase/supabase-js'
import { useMutation, useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { BrandedAuthCard } from '~/modules/auth/services/frame/BrandedAuthCard'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadButton } from '~/modules/auth/services/frame/RoadLink'
import { SigningOutScreen } from '~/modules/auth/services/frame/SigningOutScreen'
import { SecondFactorGate } from '~/modules/auth/services/SecondFactorGate'
import { useAuth } from '~/modules/auth/services/useAuth'
import { isLoggingOut } from '~/packages/core/identity/signOut'
import { useAppWords } from '~/shared/apps/useAppWords'
import { AppIconTile } from '~/shared/ui/AppIconTile'
import { Button } from '~/shared/ui/Button'
import { acceptInvitedAppOwnerships, acceptProductOwnerInvitations, readOwnerOffers } from './appOwnership'
import { OfferLoading } from './OfferLoading'
import { OtherAccount } from './OtherAccount'
import { WaysIn } from './WaysIn'

/** For people who are asked to answer for an app of the platform. */
export function AcceptOwnershipScreen() {
  const { t } = useTranslation('invite')
  const { user, loading } = useAuth()
  if (isLoggingOut()) return <SigningOutScreen />
  // Draws nothing until the session is known, so that somebody who is signed in does not see the
  // sign-in card for a moment.
  if (loading) return null
  if (!user) {
    return (
      <BrandedAuthCard
        title={t('owner.title', 'Look after an app')}
        text={t('owner.signIn', 'Sign in with the address the invitation was sent to.')}
      >
        <WaysIn />
      </BrandedAuthCard>
    )
  }
  return (
    <SecondFactorGate>
      <Offers user={user} />
    </SecondFactorGate>
  )
}

/**
 * Needs a user, since both the reading and the accepting go by the user's id. The views are tested
 * in order: accepted, still loading, nothing open, and then the list.
 */
function Offers({ user }: { user: User }) {
  const { t } = useTranslation('invite')
  const wordsOf = useAppWords()
  // The user's id is part of the key, so offers cached for one account are not shown to another.
  const offers = useQuery({
    queryKey: ['owner-offers', user.id],
    queryFn: () => readOwnerOffers(user.id, user.email ?? ''),
  })
  const accept = useMutation({
    mutationFn: async ({ invitations }: { invitations: Parameters<typeof acceptProductOwnerInvitations>[1] }) => {
      // The two steps run one after the other and are not a single transaction. If the second one
      // throws, the listed apps are already active, and another try finds none of them left to
      // change.
      const listed = await acceptInvitedAppOwnerships(user.id)
      const count = listed + (await acceptProductOwnerInvitations(user.id, invitations))
      // Somebody may have withdrawn them a moment ago.
      if (count === 0) throw new Error('Nothing was accepted')
      // Becomes accept.data, which picks the singular or plural text. With 2 listed apps and 1
      // invitation it is 3, and the card speaks of 3 apps.
      return count
    },
    meta: { tellsFailure: true },
    onError: (error) => console.error('Error accepting invitations:', error),
  })
  // Comes before the look at the offers, so the welcome stays even if they are read again and come
  // back empty.
  if (accept.isSuccess) {
    return (
      <BrandedAuthCard
        title={t('welcomeTeamPO', 'Welcome to the team!')}
        text={t('accessToApps', {
          count: accept.data,
          defaultValue_one: 'You now answer for {{count}} app.',
          defaultValue_other: 'You now answer for {{count}} apps.',
        })}
      >
        <RoadButton to="/home">{t('leave', 'Go to Zorvex')}</RoadButton>
      </BrandedAuthCard>
    )
  }
  if (!offers.data) return <OfferLoading query={offers} />
  const { invitations, listed, appNames } = offers.data
  // Only the display merges the two sources. The button passes on the invitations alone, as the
  // listed apps are found again by user id and status.
  const all = [...invitations, ...listed]
  if (all.length === 0) {
    return (
      <BrandedAuthCard
        title={t('owner.none', 'No open invitation')}
        text={t('owner.noneText', 'There is none for {{email}}. It may have been sent to another address.', {
          email: user.email,
        })}
      >
        <OtherAccount email={user.email} />
      </BrandedAuthCard>
    )
  }
  return (
    <BrandedAuthCard
      title={t('owner.title', 'Look after an app')}
      text={t('owner.text', 'You can see how it is used, and people come to you with questions.')}
    >
      <ul className="rounded-lg border bg-card">
        {all.map(({ id, app_id, role }) => {
          // An app without a name in the registry answer goes by its id, so the row is never
          // blank.
          const { name } = wordsOf({ id: app_id, name: appNames[app_id] ?? app_id, description: null })
          return (
            <li key={id} className="flex items-center gap-3 border-b p-4 last:border-0">
              <AppIconTile name={name} size={36} />
              <span className="flex-1 text-base font-semibold">{name}</span>
              <span className="text-sm text-muted-foreground capitalize">{role}</span>
            </li>
          )
        })}
      </ul>
      <Button
        variant="primary"
        size="lg"
        autoFocus
        loading={accept.isPending}
        onClick={() => accept.mutate({ invitations })}
      >
        {t('owner.accept', 'Accept')}
      </Button>
      <FormProblem
        text={
          accept.isError
            ? t('errors:failedToAcceptInvitesRetry', 'Failed to accept invitations. Please try again.')
            : undefined
        }
      />
    </BrandedAuthCard>
  )
}
