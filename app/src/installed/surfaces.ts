/** Parts of the application that people can install by themselves, by where their pages stand. */
const surfaces = [
  { paths: ['/chat'], manifest: '/manifest-chat.webmanifest', icon: '/icons/icon-chat-180.png' },
  {
    paths: ['/intelligence/mail', '/intelligence/calendar'],
    manifest: '/manifest-mail.webmanifest',
    icon: '/icons/icon-mail-180.png',
  },
  { paths: ['/centre'], manifest: '/manifest-centre.webmanifest', icon: '/icons/apple-touch-icon.png' },
]
const whole = { manifest: '/manifest.json', icon: '/icons/apple-touch-icon.png' }

/** What is installed from a page: its own part of the application, where there is one, else all of it. */
export function surfaceOf(pathname: string, routes: { path: string }[]) {
  const surface = surfaces.find(({ paths }) => paths.some((path) => pathname.startsWith(path)))
  const isThere = surface && routes.some(({ path }) => path === surface.paths[0])
  return isThere ? surface : whole
}
