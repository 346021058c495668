/*
 * Registers site safety with the app: its routes, its navigation entry, the lists that belong to
 * each table and its source for offline use. The screens and the offline query come through
 * dynamic imports, so their code is fetched when it is asked for and not along with this
 * registration.
 */
import { HardHat } from 'lucide-react'
import { offlineSource } from '~/packages/core/offline/offlineSource'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/ops/safety', screen: () => import('./SafetyScreen').then((file) => file.SafetyScreen) },
    { path: '/ops/safety/:tab', screen: () => import('./SafetyScreen').then((file) => file.SafetyScreen) },
    {
      path: '/ops/member/plotvex',
      // The import gives the whole module, so the then picks the named component from it. The
      // navigation entry names this same path under instead, so the two have to change together.
      screen: () => import('./member/OwnSafetyScreen').then((file) => file.OwnSafetyScreen),
    },
    {
      path: '/ops/member/plotvex/inspect/:id',
      // StartInspection navigates to an address ending in /inspect/ and the id of its new row, so
      // this ending and its parameter must keep that shape.
      screen: () => import('./member/InspectScreen').then((file) => file.InspectScreen),
    },
  ],
  navigation: [
    {
      section: 'operations',
      group: text('nav:people', 'People'),
      order: 240,
      href: '/ops/safety',
      icon: HardHat,
      label: text('nav:safety', 'Site safety'),
      keywords: text('places:safety', 'health and safety inspections incidents accidents training'),
      description: text('nav:safetyHint', 'Inspections, incidents and what to put right'),
      appId: 'safety',
      permission: 'hr',
      permissionLevel: 'manage',
      instead: '/ops/member/plotvex',
    },
  ],
  live: [
    { table: 'plotvex_sites', lists: ['plotvex-sites'] },
    { table: 'plotvex_inspection_templates', lists: ['plotvex-templates'] },
    { table: 'plotvex_inspections', lists: ['plotvex-inspections'] },
    { table: 'plotvex_incidents', lists: ['plotvex-incidents'] },
    { table: 'plotvex_actions', lists: ['plotvex-actions'] },
    { table: 'plotvex_training_courses', lists: ['plotvex-courses'] },
    { table: 'plotvex_training_assignments', lists: ['plotvex-assignments'] },
    { table: 'plotvex_schedules', lists: ['plotvex-schedules'] },
  ],
  offline: [
    offlineSource('inspections', async (id) => (await import('./offlineInspections')).offlineInspectionsQuery(id)),
  ],
})
