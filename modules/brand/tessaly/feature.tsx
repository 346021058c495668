/*
 * Registers the three campaign pages, each at a live address and again under the preview. Both
 * addresses load the same screen, so only the path tells them apart, as isPreviewPath does.
 */
import { feature } from '~/shared/nav/feature'

/**
 * The paths have to agree with what campaignPath builds. A new CampaignPage therefore needs two
 * entries here, or its links lead nowhere.
 */
export default feature({
  routes: [
    {
      path: '/brand/studio/tessaly/workspace',
      // The import runs when the screen is asked for, which keeps the campaign's pages out of the
      // code loaded at the start.
      screen: () => import('./CampaignPages').then((file) => file.WorkspaceRoute),
      isPublic: true,
    },
    {
      path: '/brand/studio/tessaly/support',
      screen: () => import('./CampaignPages').then((file) => file.SupportRoute),
      isPublic: true,
    },
    {
      path: '/brand/studio/tessaly/early-access',
      screen: () => import('./CampaignPages').then((file) => file.EarlyAccessRoute),
      isPublic: true,
    },
    {
      path: '/brand/studio/tessaly/preview/workspace',
      screen: () => import('./CampaignPages').then((file) => file.WorkspaceRoute),
      isPublic: true,
    },
    {
      path: '/brand/studio/tessaly/preview/support',
      screen: () => import('./CampaignPages').then((file) => file.SupportRoute),
      isPublic: true,
    },
    {
      path: '/brand/studio/tessaly/preview/early-access',
      screen: () => import('./CampaignPages').then((file) => file.EarlyAccessRoute),
      isPublic: true,
    },
  ],
})
