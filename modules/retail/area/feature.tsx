import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  areas: [{ href: '/retail', label: text('nav:retail', 'Retail'), permission: 'retail' }],
})
