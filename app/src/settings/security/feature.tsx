/*
 * Registers the security page with the app: its route, its entry in the settings navigation, the
 * table whose changes concern it, and its help.
 */
import { ShieldCheck } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/**
 * Screen and help are imported on demand, so their code loads only when needed. The name
 * 'own-devices' must stay equal to the first part of the keys in ownDevicesQuery and
 * latestSignInsQuery.
 */
export default feature({
  routes: [
    { path: '/settings/security', screen: () => import('./SecurityScreen').then((file) => file.SecurityScreen) },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:personalGroup', 'Personal'),
      order: 80,
      href: '/settings/security',
      icon: ShieldCheck,
      label: text('nav:security', 'Security'),
      description: text('nav:securityDesc', 'Password, sessions, and single sign-on configuration'),
      keywords: text(
        'nav:securityWords',
        'password devices sign out authenticator code passkey security key sso two-factor 2fa privacy',
      ),
    },
  ],
  live: [{ table: 'user_sessions', lists: ['own-devices'], isPersonal: true }],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
