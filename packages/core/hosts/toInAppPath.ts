import { nativeAppConfig } from '~/packages/core/boot/nativeAppConfig'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { backendAddress } from '~/packages/db/backendSettings'
import { appPages } from './appPages'
import { backendPaths, visitorPaths } from './servedPaths'
import { isTrustedUrl } from './trustedHosts'
import { parseWorkspaceSubdomain } from './workspaceHost'

const nonAppPathPrefixes = [...visitorPaths, ...backendPaths].map((path) => path.replace(/\/$/, ''))

const fileLinkExtensions = new Set(
  'pdf png jpg jpeg gif svg webp avif ico heic zip csv txt json xml ics vcf docx xlsx pptx mp4 webm mov mp3 wav js css html'.split(
    ' ',
  ),
)

/** Ours is the host of this page. A phone application has none, and counts those on which others open the same pages. */
export function isAppOrigin(origin: string): boolean {
  if (origin === location.origin) return true
  if (!isNativeShell()) return false
  const { universalLinkHosts = [] } = nativeAppConfig()
  const isLinked = universalLinkHosts.includes(URL.parse(origin)?.hostname ?? '')
  return isLinked || origin === new URL(backendAddress).origin || isTrustedUrl(origin)
}

/** The page of this application that a link leads to; null for files, pages for people outside, and everything elsewhere. */
export function toInAppPath(href: string | null): string | null {
  if (!href || href.startsWith('#')) return null
  const url = URL.parse(href, location.href)
  if (!url || !/^https?:$/.test(url.protocol) || !isAppOrigin(url.origin)) return null
  const { pathname, searchParams } = url
  if (nonAppPathPrefixes.some((path) => pathname === path || pathname.startsWith(`${path}/`))) return null
  const ending = /[^/]\.([^./]*)$/.exec(pathname)?.[1]
  if (ending && fileLinkExtensions.has(ending.toLowerCase())) return null
  const [, root = ''] = pathname.split('/')
  // Two slashes would name another host.
  if (root ? !appPages.roots.has(root) : pathname !== '/') return null
  const { slug } = url.origin === location.origin ? { slug: null } : parseWorkspaceSubdomain(url.hostname)
  if (slug && !searchParams.has('workspace')) searchParams.set('workspace', slug)
  return pathname + url.search + url.hash
}
