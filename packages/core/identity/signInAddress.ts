/** Pages of the modules. Their frame asks for a sign-in itself, so nothing else sends people away from them. */
const modulePaths = [
  '/home',
  '/grow',
  '/growth',
  '/create',
  '/ops',
  '/brand',
  '/retail',
  '/intelligence',
  '/essentials',
  '/gateway',
  '/chat',
  '/customers',
  '/marketing',
  '/settings',
  '/meetings',
  '/finance',
  '/hr',
  '/erp',
  '/templates',
]
/** Pages that visitors open without an account. */
const publicPaths = [
  '/design',
  '/p',
  '/sign',
  '/form',
  '/verify-submission',
  '/rsvp',
  '/social/r',
  '/book/',
  '/queue/',
  '/order/',
  '/sites/',
]

export const isModulePath = (path: string): boolean => modulePaths.some((prefix) => path.startsWith(prefix))
export const isPublicPath = (path: string): boolean => publicPaths.some((prefix) => path.startsWith(prefix))

/** The sign-in page, with the way back to a page of this application. */
export function signInAddress({ pathname, search }: { pathname: string; search: string }): string {
  return `/auth/login?redirect=${encodeURIComponent(pathname + search)}`
}
