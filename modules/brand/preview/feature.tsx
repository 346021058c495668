import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [
    {
      place: 'banner',
      order: 20,
      part: () => import('./MemberPreviewBanner').then((file) => file.MemberPreviewBanner),
    },
  ],
})
