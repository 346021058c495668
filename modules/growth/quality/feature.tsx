import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/customers/quality', screen: () => import('./QualityScreen').then((file) => file.QualityScreen) }],
  areas: [
    {
      href: '/customers/quality',
      label: text('nav:checkData', 'Check data'),
      appId: 'crm',
      permission: 'crm',
      permissionLevel: 'contribute',
    },
  ],
})
