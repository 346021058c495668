import { LayoutGrid, Wallet } from 'lucide-react'
import { expect, it } from 'vitest'
import { appDisplayName } from './appDisplayName'
import { appMetaOf } from './appMeta'

it('names apps by their slug, and by an older id that is nobody else’s', () => {
  const app = { master_slug: null, name: null, icon: null, category: null }
  const apps = appMetaOf([
    { ...app, id: 'pay', master_slug: 'payroll', name: 'Payroll', icon: 'wallet', is_beta: true },
    { ...app, id: 'payroll-old', master_slug: 'pay' },
    { ...app, id: 'crm' },
  ])
  expect([...apps].map(([id, { label }]) => [id, label])).toEqual([
    ['payroll', 'Payroll'],
    ['pay', 'Pay'],
    ['crm', 'CRM'],
    ['payroll-old', 'Pay'],
  ])
  expect([appDisplayName('Brand-STUDIO'), appDisplayName('night_shift--plan'), appDisplayName(null)]).toEqual([
    'Brand Studio',
    'Night Shift Plan',
    'this app',
  ])
  expect(apps.get('payroll')).toMatchObject({ icon: Wallet, isBeta: true })
  expect(apps.get('crm')).toMatchObject({ icon: LayoutGrid, isBeta: false, readiness: null })
})
