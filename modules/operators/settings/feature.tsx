/*
 * Registers the settings page with its route and its entry in the navigation; both must carry the
 * same path.
 */
import { Settings2 } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/super-admin/settings',
      // Loaded on the first visit; the screen is a named export, so it has to be picked out of the
      // module.
      screen: () => import('./PlatformSettingsScreen').then((file) => file.PlatformSettingsScreen),
    },
  ],
  navigation: [
    {
      section: 'platform',
      order: 90,
      href: '/super-admin/settings',
      icon: Settings2,
      label: text('nav:platformSettings', 'Platform Settings'),
      keywords: text(
        'nav:platformSettingsWords',
        'addresses subdomains mail email sender pause automations own notices companion applications',
      ),
      minRole: 'operator',
    },
  ],
})
