/*
 * Registers the intake screen with its route, its navigation entry, its help and its live table.
 */
import { Inbox } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/**
 * The name under `lists` matches the first part of the query keys in `intakeData.ts`, so change
 * both together. Screen, counter and help sit behind `import()`, which loads each when its
 * function is called.
 */
export default feature({
  routes: [{ path: '/customers/intake', screen: () => import('./IntakeScreen').then((file) => file.IntakeScreen) }],
  navigation: [
    {
      section: 'customers',
      order: 45,
      href: '/customers/intake',
      icon: Inbox,
      label: text('nav:salesIntake', 'Sales Intake'),
      keywords: text('places:salesIntake', 'new leads incoming inquiries'),
      permission: 'crm',
      // Only where the department has a mailbox.
      featureKey: 'sales_intake',
      count: () => import('./IntakeCount').then((file) => file.IntakeCount),
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [{ table: 'hub_sales_intake', lists: ['sales-intake'] }],
})
