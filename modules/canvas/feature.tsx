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
  editors: { whiteboard: '/create/editor?design=&product=whiteboard' },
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
