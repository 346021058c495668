import { feature, type FeatureRoute } from '~/shared/nav/feature'

/** Links in older mails begin without "/auth". */
const both = (path: string, screen: FeatureRoute['screen']): FeatureRoute[] =>
  ['/auth', ''].map((start) => ({ path: start + path, screen, isPublic: true }))

export default feature({
  routes: [
    ...both('/accept-invite', () => import('./AcceptInviteScreen').then((file) => file.AcceptInviteScreen)),
    ...both('/accept-po-invite', () => import('./AcceptOwnershipScreen').then((file) => file.AcceptOwnershipScreen)),
    ...both('/join/:code', () => import('./JoinScreen').then((file) => file.JoinScreen)),
  ],
})
