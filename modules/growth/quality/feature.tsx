import { SearchCheck } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const href = '/customers/quality'
const label = text('nav:checkData', 'Check data')
const seller = { appId: 'crm', permission: 'crm', permissionLevel: 'contribute' } as const

export default feature({
  actions: [{ label, icon: SearchCheck, href, ...seller }],
  routes: [{ path: '/customers/quality', screen: () => import('./QualityScreen').then((file) => file.QualityScreen) }],
  areas: [{ href, label, ...seller, instead: '/customers' }],
  parts: [
    {
      place: 'customers overview',
      order: 80,
      appId: 'crm',
      permission: 'crm',
      permissionLevel: 'contribute',
      part: () => import('./QualityWidget').then((file) => file.QualityWidget),
      card: { kind: 'data-quality', title: text('crm:quality.score', 'Data quality'), sizes: ['small'] },
    },
  ],
})
