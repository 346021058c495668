import { feature } from '~/shared/nav/feature'

/** What the ways into a workspace leave to say once somebody is in. */
export default feature({
  parts: [
    {
      place: 'banner',
      order: 90,
      part: () => import('./PasswordOffer').then((file) => file.PasswordOffer),
    },
    {
      place: 'listener',
      order: 20,
      part: () => import('./InvitationWelcomeModal').then((file) => file.InvitationWelcomeModal),
    },
  ],
})
