import { Image, PictureInPicture2 } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const address = (id: string) => `/create/photo-editor?design=${encodeURIComponent(id)}`

export default feature({
  routes: [
    {
      path: '/create/photo-editor',
      hasOwnFrame: true,
      admitsGuests: true,
      screen: () => import('./screen/PhotoRoute').then((file) => file.PhotoRoute),
    },
  ],
  editors: { photo: '/create/photo-editor?design=' },
  projects: [
    {
      kinds: ['photo'],
      forms: [
        { id: 'png', label: text('projects:asPng', 'PNG'), icon: Image },
        { id: 'jpeg', label: text('projects:asJpegForPaper', 'JPEG, 300 dpi'), icon: Image },
      ],
      download: () => import('./export/downloadPhoto').then((file) => file.downloadPhoto),
      picture: () => import('./export/downloadPhoto').then((file) => file.pictureOfPhoto),
      shown: { pages: () => import('./export/photoPages').then((file) => file.photoPages) },
    },
  ],
  create: [
    {
      order: 107,
      label: text('nav:photo', 'Photo'),
      action: text('nav:newPhoto', 'New Photo'),
      icon: PictureInPicture2,
      href: '/create/photo-editor',
      permission: 'create',
      permissionLevel: 'contribute',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  records: [{ kind: 'photo', label: text('nav:photo', 'Photo'), icon: PictureInPicture2, href: address }],
})
