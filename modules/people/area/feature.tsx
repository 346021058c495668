import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  areas: [
    {
      href: '/ops/payroll',
      label: text('nav:payroll', 'Payroll'),
      appId: 'payroll',
      permission: 'hr',
      permissionLevel: 'manage',
      instead: '/ops/member',
    },
    {
      href: '/hr',
      label: text('nav:hr', 'HR'),
      permission: 'hr',
      permissionLevel: 'manage',
      instead: '/ops/member',
    },
    {
      href: '/ops/hr',
      label: text('nav:hr', 'HR'),
      permission: 'hr',
      permissionLevel: 'manage',
      instead: '/ops/member',
    },
    { href: '/ops/member', label: text('nav:myHr', 'My HR'), employeeView: true },
  ],
})
