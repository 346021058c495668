import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [
    {
      place: 'mail panel',
      order: 10,
      permission: 'crm',
      part: () => import('./SenderCard').then((file) => file.SenderCard),
    },
  ],
})
