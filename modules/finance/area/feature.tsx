import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  areas: [
    { href: '/ops/finance', label: text('nav:finance', 'Finance'), permission: 'finance' },
    { href: '/finance', label: text('nav:finance', 'Finance'), permission: 'finance' },
  ],
})
