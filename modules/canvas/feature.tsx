/*
 * Registers the design editor with the app: its routes, the project kinds it handles and its entry
 * for new designs. Screens, help and export code stand behind dynamic imports, so registering
 * loads none of them; each is fetched when its function is first called.
 */
import { FileText, Images, PenTool } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  routes: [
    {
      path: '/create/editor',
      hasOwnFrame: true,
      admitsGuests: true,
      screen: () => import('./entry/ProjectEntryRoute').then((file) => file.ProjectEntryRoute),
    },
    {
      path: '/create/pdf-remake',
      screen: () => import('./remake/PdfRemakeScreen').then((file) => file.PdfRemakeScreen),
    },
  ],
  editors: { whiteboard: '/create/editor?design=&product=whiteboard' },
  projects: [
    {
      kinds: ['design', 'presentation', 'whiteboard'],
      forms: [
        { id: 'pdf', label: text('projects:asPdf', 'PDF'), icon: FileText, names: ['pdf', 'pdf-standard'] },
        {
          id: 'pictures',
          label: text('projects:asFiles', 'Images'),
          icon: Images,
          names: ['png', 'jpg', 'jpeg', 'pictures'],
        },
      ],
      // `downloadDesign` knows `pdf` by name and reads any other form, such as `pictures`, as JPG
      // or else PNG. The ids above must keep to that.
      download: () => import('./export/downloadDesign').then((file) => file.downloadDesign),
      // Gives undefined for a blank first page or a design that is gone.
      picture: () => import('./export/pictureOfDesign').then((file) => file.pictureOfDesign),
      print: () => import('./export/printDesign').then((file) => file.printDesign),
      shown: 'pages',
    },
  ],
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
