/*
 * Registers the settings page for customer notices, with its route and its entry in the workspace
 * group of the settings.
 */
import { BellRing } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/**
 * The `path` of the route and the `href` of the entry have to agree, or the entry leads elsewhere.
 */
export default feature({
  routes: [
    {
      path: '/settings/customers',
      // The screen's code is loaded when this function is called.
      screen: () => import('./CustomerSettingsScreen').then((file) => file.CustomerSettingsScreen),
    },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 152,
      href: '/settings/customers',
      icon: BellRing,
      label: text('nav:customerSettings', 'Customers'),
      description: text('nav:customerSettingsDesc', 'Which news of leads, deals and customers the team gets'),
      keywords: text('nav:customerSettingsWords', 'notices notifications leads deals won lost risk intake crm'),
      minRole: 'admin',
    },
  ],
})
