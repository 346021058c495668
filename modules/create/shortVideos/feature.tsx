import { Smartphone } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  routes: [
    {
      path: '/create/glinto',
      screen: () => import('./ShortVideosScreen').then((file) => file.ShortVideosScreen),
    },
    {
      path: '/create/glinto/sent/:id',
      screen: () => import('./post/SentPostScreen').then((file) => file.SentPostScreen),
    },
    {
      path: '/create/glinto/team',
      screen: () => import('./team/TeamActivityPage').then((file) => file.TeamActivityPage),
    },
    {
      path: '/create/glinto/start',
      screen: () => import('./start/StartScreen').then((file) => file.StartScreen),
      isPublic: true,
    },
    {
      path: '/email-confirmed',
      screen: () => import('./start/EmailConfirmedScreen').then((file) => file.EmailConfirmedScreen),
      isPublic: true,
    },
  ],
  navigation: [
    {
      section: 'create',
      order: 90,
      href: '/create/glinto',
      icon: Smartphone,
      label: text('nav:shortVideos', 'Short videos'),
      keywords: text('nav:shortVideosWords', 'reels posts ideas scripts calendar social'),
      appId: 'glinto',
      permission: 'create',
    },
  ],
  areas: [{ href: '/create/glinto/sent', label: text('nav:shortVideos', 'Short videos'), isOpenToAll: true }],
  parts: [
    {
      place: 'listener',
      order: 90,
      appId: 'glinto',
      permission: 'create',
      part: () => import('./notices/GrowthPlanNotification').then((file) => file.GrowthPlanNotification),
    },
  ],
  live: [
    { table: 'glinto_content_suggestions', lists: ['glinto-posts'] },
    { table: 'glinto_distributions', lists: ['glinto-distributions'] },
  ],
  tiles: [
    {
      order: 65,
      label: text('nav:shortVideos', 'Short videos'),
      icon: Smartphone,
      tone: 'pink',
      href: '/create/glinto',
      appId: 'glinto',
      permission: 'create',
    },
  ],
})
