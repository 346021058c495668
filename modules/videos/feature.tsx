import { AudioLines, Clapperboard } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const address = (id: string) => `/create/video-editor/editor?design=${encodeURIComponent(id)}`

export default feature({
  routes: [
    {
      path: '/create/video-editor',
      hasOwnFrame: true,
      admitsGuests: true,
      screen: () => import('./screen/FilmRoute').then((file) => file.FilmStart),
    },
    {
      path: '/create/video-editor/editor',
      hasOwnFrame: true,
      admitsGuests: true,
      screen: () => import('./screen/FilmRoute').then((file) => file.FilmRoute),
    },
    {
      path: '/create/video-editor/mobile-upload',
      isPublic: true,
      screen: () => import('./phone/PhoneUploadScreen').then((file) => file.PhoneUploadScreen),
    },
    {
      path: '/create/video-editor/projects',
      screen: () => import('./screen/FilmRoute').then((file) => file.FilmList),
    },
  ],
  editors: { video: '/create/video-editor/editor?design=' },
  projects: [
    {
      kinds: ['video'],
      forms: [
        { id: 'mp4', label: text('projects:asMp4', 'Video (MP4)'), icon: Clapperboard },
        { id: 'webm', label: text('projects:asWebm', 'Video (WebM)'), icon: Clapperboard },
        { id: 'wav', label: text('projects:asSound', 'Sound only (WAV)'), icon: AudioLines },
      ],
      download: () => import('./export/downloadFilm').then((file) => file.downloadFilm),
      picture: () => import('./export/downloadFilm').then((file) => file.pictureOfFilm),
      shown: () => import('./sharing/SharedFilmPage').then((file) => file.SharedFilmPage),
      hasResponses: true,
      published: () => import('./sharing/FilmForVisitors').then((file) => file.FilmForVisitors),
    },
  ],
  create: [
    {
      order: 108,
      label: text('nav:video', 'Video'),
      action: text('nav:newVideo', 'New Video'),
      icon: Clapperboard,
      href: '/create/video-editor',
      appId: 'video',
      permission: 'create',
      permissionLevel: 'contribute',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  records: [{ kind: 'video', label: text('nav:video', 'Video'), icon: Clapperboard, href: address }],
})
