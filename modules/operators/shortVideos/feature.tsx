import { Smartphone } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    { path: '/super-admin/short-videos', screen: () => import('./CoachScreen').then((file) => file.CoachScreen) },
  ],
  navigation: [
    {
      section: 'platform',
      order: 60,
      href: '/super-admin/short-videos',
      icon: Smartphone,
      label: text('nav:shortVideos', 'Short videos'),
      minRole: 'operator',
      operatorArea: 'short_videos',
    },
  ],
})
