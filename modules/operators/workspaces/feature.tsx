/*
 * Registers the workspace console with the app: two routes, one navigation entry, help articles,
 * and the panels and tabs of a workspace. Each screen, part and count is a function around a
 * dynamic import, so its module loads when the function is called and not when this registration
 * is read. The places are plain strings that must match the ones used where parts are shown.
 */
import { Building2 } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/super-admin', screen: () => import('./WorkspacesScreen').then((file) => file.WorkspacesScreen) },
    {
      path: '/super-admin/workspaces/:id',
      // Record pages lie under '/super-admin/workspaces', outside the exact match on
      // '/super-admin'; activePrefixes in the navigation entry names that path for them.
      screen: () => import('./record/WorkspaceScreen').then((file) => file.WorkspaceScreen),
    },
  ],
  navigation: [
    {
      section: 'platform',
      order: 5,
      href: '/super-admin',
      exactMatch: true,
      activePrefixes: ['/super-admin/workspaces'],
      icon: Building2,
      label: text('nav:workspaces', 'Workspaces'),
      count: () => import('~/modules/operators/services/PlatformCount').then((file) => file.WorkspaceCount),
      minRole: 'operator',
      operatorArea: 'workspaces.view',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  parts: [
    {
      place: 'platform workspace panel',
      order: 10,
      part: () => import('./record/MembersPanel').then((file) => file.MembersPanel),
      minRole: 'operator',
    },
    {
      place: 'platform workspace panel',
      order: 20,
      part: () => import('./record/FootprintPanel').then((file) => file.FootprintPanel),
      minRole: 'operator',
    },
    {
      place: 'platform workspace tabs',
      order: 10,
      // Tabs of this place carry the orders 10, 20, 25 and 30, so a new one fits between two
      // others without renumbering.
      part: () => import('./record/MembersTab').then((file) => file.MembersTab),
      tab: {
        id: 'members',
        label: text('admin:workspaces.members', 'Members'),
        // The count comes from the data module and not from the tab, so it can be had without
        // loading the tab's component.
        count: (id) => import('./record/membersData').then((file) => file.countMembers(id)),
      },
      minRole: 'operator',
    },
    {
      place: 'platform workspace tabs',
      order: 20,
      part: () => import('./apps/AppsTab').then((file) => file.AppsTab),
      tab: { id: 'apps', label: text('admin:workspaces.apps', 'Apps') },
      minRole: 'operator',
    },
    {
      place: 'platform workspace tabs',
      order: 25,
      part: () => import('./record/SignInTab').then((file) => file.SignInTab),
      tab: { id: 'sign-in', label: text('admin:signIn.title', 'Sign-in') },
      minRole: 'operator',
    },
    {
      place: 'platform workspace tabs',
      order: 30,
      part: () => import('./record/ActivityTab').then((file) => file.ActivityTab),
      tab: { id: 'activity', label: text('admin:workspaces.activity', 'Activity') },
      minRole: 'operator',
    },
  ],
})
