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

function ask(names: string[]): void {
  for (const name of names) {
    if (document.querySelector(`link[href="/${name}"]`)) continue
    const link = document.createElement('link')
    Object.assign(link, hintFor(name), { href: `/${name}` })
    document.head.append(link)
  }
}

/**
 * The files of a page are on their way before any script names them: those of the first page while the application still
 * arrives, those behind a link as soon as somebody follows it.
 */
export function askForFiles(path = location.pathname): void {
  const text = document.getElementById('page-files')?.textContent
  if (!text) return
  const { names, pages, later, isForVisitors }: PageFiles = JSON.parse(text)
  if (!isForVisitors && !hasLikelySession()) return
  const page = pages[path] ? path : Object.keys(pages).find((pattern) => fits(pattern, path))
  const namesIn = (table: PageFiles['pages']) => (table[page ?? ''] ?? []).map((index) => names[index] ?? '')
  ask(namesIn(pages))
  // What the page shows first, and its data, would wait in line behind these.
  const askForOthers = () => ask(namesIn(later))
  if (document.readyState === 'complete') askForOthers()
  else addEventListener('load', askForOthers, { once: true })
}
