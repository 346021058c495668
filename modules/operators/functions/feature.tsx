/*
 * Registers the functions area: two screens, an entry in the navigation and three tabs for the
 * page of a single function. Screens and tabs are imported through functions, so their code is
 * loaded when it is first asked for.
 */
import { SquareFunction } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/super-admin/functions', screen: () => import('./FunctionsScreen').then((file) => file.FunctionsScreen) },
    {
      path: '/super-admin/functions/:slug',
      // The import answers with the whole module, so the named component is picked out of it.
      screen: () => import('./record/FunctionScreen').then((file) => file.FunctionScreen),
    },
  ],
  navigation: [
    {
      section: 'platform',
      order: 65,
      href: '/super-admin/functions',
      icon: SquareFunction,
      label: text('nav:functions', 'Functions'),
      keywords: text('nav:functionsWords', 'rollback, versions, regions, schema, risks, approvals, health check'),
      minRole: 'operator',
      operatorArea: 'functions',
    },
  ],
  parts: [
    {
      place: 'edge function tabs',
      order: 10,
      // The orders 10, 20 and 30 leave room to put another tab between these without renumbering
      // them.
      part: () => import('./record/RulesTab').then((file) => file.RulesTab),
      tab: { id: 'rules', label: text('rollout:functions.rules', 'Rules') },
      minRole: 'operator',
    },
    {
      place: 'edge function tabs',
      order: 20,
      part: () => import('./record/CallsTab').then((file) => file.CallsTab),
      tab: { id: 'calls', label: text('rollout:functions.calls', 'Calls') },
      minRole: 'operator',
    },
    {
      place: 'edge function tabs',
      order: 30,
      part: () => import('./record/EventsTab').then((file) => file.EventsTab),
      tab: { id: 'events', label: text('rollout:functions.events', 'Events') },
      minRole: 'operator',
    },
  ],
})
