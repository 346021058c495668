import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [
    {
      place: 'customers overview',
      order: 70,
      appId: 'assets',
      permission: 'assets',
      part: () => import('./SharingWidget').then((file) => file.SharingWidget),
      card: {
        kind: 'sharing',
        title: text('files:sharing.title', 'Shared links'),
        sizes: ['medium', 'small', 'large'],
      },
    },
  ],
  live: [{ table: 'share_links', lists: ['sharing-analytics'] }],
})
