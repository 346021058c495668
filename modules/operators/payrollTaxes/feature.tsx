/*
 * Registers the payroll taxes screen with its route and navigation entry, and ties both tables to
 * the list 'platform-tax'. That name is also the first part of both query keys, so the two have to
 * be changed together.
 */
import { Scale } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/super-admin/payroll-taxes',
      screen: () => import('./PayrollTaxesScreen').then((file) => file.PayrollTaxesScreen),
    },
  ],
  navigation: [
    {
      section: 'platform',
      order: 56,
      href: '/super-admin/payroll-taxes',
      icon: Scale,
      label: text('nav:payrollTaxes', 'Payroll Taxes'),
      keywords: text('nav:payrollTaxesWords', 'tax tables withholding countries rates united states salaries wages'),
      minRole: 'operator',
      operatorArea: 'platform',
    },
  ],
  live: [
    { table: 'platform_tax_jurisdictions', lists: ['platform-tax'] },
    { table: 'platform_payroll_tax_defaults', lists: ['platform-tax'] },
  ],
})
