import { KeyRound } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/ops/passwords',
      screen: () => import('./PasswordManagerPage').then((file) => file.PasswordManagerPage),
    },
  ],
  navigation: [
    {
      section: 'home',
      order: 50,
      href: '/ops/passwords',
      icon: KeyRound,
      label: text('nav:passwords', 'Passwords'),
      keywords: text('places:passwords', 'vault logins accounts secrets passphrase one-time codes password manager'),
      featureKey: 'ops.password_manager',
      instead: '/ops/dashboard',
      count: () => import('./VaultCount').then((file) => file.VaultCount),
      below: () => import('./VaultLinks').then((file) => file.VaultLinks),
    },
  ],
  live: [
    { table: 'vault_items', lists: ['vault-items', 'vault-collections'] },
    { table: 'vault_collections', lists: ['vault-collections', 'vault-people', 'vault-public-keys'] },
    // Whoever is let in reads items that they could not read before.
    { table: 'vault_collection_keys', lists: ['vault-collections', 'vault-people', 'vault-items'] },
    { table: 'vault_user_keys', lists: ['vault-user-keys', 'vault-public-keys'] },
    { table: 'vault_audit_log', lists: ['vault-audit'] },
  ],
})
