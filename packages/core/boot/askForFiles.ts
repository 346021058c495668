import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'

/** Written into the document by `tools/earlyFiles.ts`. */
type PageFiles = {
  names: string[]
  pages: { [path: string]: number[] }
  /** What some fetch once they are seen. */
  later: { [path: string]: number[] }
  isForVisitors: boolean
}

const fits = (pattern: string, path: string): boolean => {
  const parts = path.split('/')
  const wanted = pattern.split('/')
  return wanted.length === parts.length && wanted.every((part, index) => part.startsWith(':') || part === parts[index])
}

const hintFor = (name: string): Partial<HTMLLinkElement> => {
  if (name.endsWith('.js')) return { rel: 'modulepreload' }
  if (name.endsWith('.webp')) return { rel: 'preload', as: 'image', type: 'image/webp' }
  // As the page asks for it, or it comes twice.
  return { rel: 'preload', as: 'style', crossOrigin: '' }
}

/**
 * The files of a page are on their way before any script names them: those of the first page while the application still
 * arrives, those behind a link as soon as somebody follows it, and the later ones when the page is seen.
 */
export function askForFiles(path = location.pathname, when: 'pages' | 'later' = 'pages'): void {
  const text = document.getElementById('page-files')?.textContent
  if (!text) return
  const { names, isForVisitors, ...tables }: PageFiles = JSON.parse(text)
  if (!isForVisitors && !hasLikelySession()) return
  const table = tables[when]
  const files = table[path] ?? table[Object.keys(table).find((pattern) => fits(pattern, path)) ?? ''] ?? []
  for (const name of files.map((index) => names[index] ?? '')) {
    if (document.querySelector(`link[href="/${name}"]`)) continue
    const link = document.createElement('link')
    Object.assign(link, hintFor(name), { href: `/${name}` })
    document.head.append(link)
  }
}
