/*
 * Registers the migration history: its route, its entry in the settings navigation, a part for the
 * top bar and the tables to follow live. The names under `live` are the same strings that open the
 * query keys in `migrationHistory.ts`, so a renamed key has to be changed in both places.
 */
import { History } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/settings/migration-history',
      // Imported on demand, so the screen's code stays out of the bundle that loads this
      // registration.
      screen: () => import('./MigrationHistoryScreen').then((file) => file.MigrationHistoryScreen),
    },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:personalGroup', 'Personal'),
      order: 50,
      href: '/settings/migration-history',
      icon: History,
      label: text('nav:migrationHistory', 'Migration History'),
      description: text('nav:migrationHistoryDesc', 'Track the status of your Glimmora workspace migrations'),
      // Only for whoever has something at the old platform, or had.
      featureKey: 'migration_history',
      isOpenToAll: true,
      keywords: text('nav:migrationHistoryWords', 'glimmora import old workspace designs files bring over'),
    },
  ],
  parts: [
    {
      place: 'top bar start',
      order: 20,
      // Loaded on demand as well, apart from the screen, since the top bar does not depend on this
      // route.
      part: () => import('~/shared/moving/MovingPart').then((file) => file.MovingPart),
    },
  ],
  live: [
    { table: 'workspace_migration_requests', lists: ['migration-history'], isPersonal: true },
    { table: 'legacy_design_imports', lists: ['migration-history-design-imports'], isPersonal: true },
    { table: 'legacy_asset_imports', lists: ['migration-history-asset-imports'], isPersonal: true },
  ],
})
