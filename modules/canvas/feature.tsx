import { PenTool } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/create/editor',
      hasOwnFrame: true,
      admitsGuests: true,
      screen: () => import('./entry/ProjectEntryRoute').then((file) => file.ProjectEntryRoute),
    },
  ],
  editors: {
    presentation: '/create/editor?product=slides&design=',
    slides: '/create/editor?product=slides&design=',
    whiteboard: '/create/editor?product=whiteboard&design=',
  },
  create: [
    {
      order: 90,
      label: text('nav:design', 'Design'),
      action: text('nav:newDesign', 'New Design'),
      icon: PenTool,
      href: '/create/editor?mode=blank',
      appId: 'design',
      permission: 'create',
      permissionLevel: 'contribute',
    },
  ],
})
