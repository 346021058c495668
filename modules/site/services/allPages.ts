import { partAddress, type SiteLanguage } from './languages'
import type { SitePage } from './sitePage'

const files = import.meta.glob<{ default: SitePage[] }>('../*/pages.tsx', { eager: true })

/** All pages of the website, those first that matter most. */
export const allPages: SitePage[] = Object.values(files)
  .flatMap((file) => file.default)
  .toSorted((one, other) => (other.priority ?? 0.5) - (one.priority ?? 0.5))

const byPath = new Map(allPages.map((page) => [page.path, page]))

export type SiteAddress = { language: SiteLanguage; path: string; page: SitePage | undefined }

/** What stands at an address. No other one is known, whatever it looks like. */
export function findPage(pathname: string): SiteAddress {
  const { language, path } = partAddress(pathname)
  return { language, path, page: byPath.get(path) }
}
