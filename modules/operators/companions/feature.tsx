/*
 * Registers the apps page, the screen of a single companion app and their shared navigation entry,
 * each screen loaded on demand. The live entry ties the agents table to the same two lists that
 * the agent dialog invalidates, so their names must change together.
 */
import { Blocks } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/super-admin/apps', screen: () => import('./AppsScreen').then((file) => file.AppsScreen) },
    { path: '/super-admin/apps/:slug', screen: () => import('./CompanionScreen').then((file) => file.CompanionScreen) },
  ],
  navigation: [
    {
      section: 'platform',
      order: 70,
      href: '/super-admin/apps',
      icon: Blocks,
      label: text('nav:platformApps', 'Apps'),
      keywords: text('nav:platformAppsWords', 'companion apps, integrations, phone apps, bundles, agents, AI'),
      minRole: 'operator',
      operatorArea: 'functions',
    },
  ],
  live: [{ table: 'platform_ai_agents', lists: ['platform-ai-agents', 'platform-ai-agent'], isOfPlatform: true }],
})
