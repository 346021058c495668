/*
 * Registers the finance area under two addresses that share one label, app id and permission.
 */
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  areas: [
    { href: '/ops/finance', label: text('nav:finance', 'Finance'), appId: 'finance', permission: 'finance' },
    { href: '/finance', label: text('nav:finance', 'Finance'), appId: 'finance', permission: 'finance' },
  ],
})
