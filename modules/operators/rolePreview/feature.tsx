/*
 * Places the preview menu at the start of the top bar and the preview banner in the banner area,
 * both for operators.
 */
import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [
    {
      place: 'top bar start',
      order: 90,
      part: () => import('./RolePreviewMenu').then((file) => file.RolePreviewMenu),
      minRole: 'operator',
    },
    {
      place: 'banner',
      order: 6,
      part: () => import('./RolePreviewBanner').then((file) => file.RolePreviewBanner),
      minRole: 'operator',
    },
  ],
})
