import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'

/** Written into the document by `tools/earlyFiles.ts`. */
type PageFiles = { names: string[]; pages: { [path: string]: number[] }; isForVisitors: boolean }

const fits = (pattern: string, path: string): boolean => {
  const parts = path.split('/')
  const wanted = pattern.split('/')
  return wanted.length === parts.length && wanted.every((part, index) => part.startsWith(':') || part === parts[index])
}

const hintFor = (name: string): Partial<HTMLLinkElement> => {
  if (name.endsWith('.js')) return { rel: 'modulepreload' }
  return name.endsWith('.webp') ? { rel: 'preload', as: 'image', type: 'image/webp' } : { rel: 'preload', as: 'style' }
}

/** The files of the page that was opened are on their way before the first script has arrived. */
export function askForFiles(): void {
  const text = document.getElementById('page-files')?.textContent
  if (!text) return
  const { names, pages, isForVisitors }: PageFiles = JSON.parse(text)
  if (!isForVisitors && !hasLikelySession()) return
  const path = location.pathname
  const files = pages[path] ?? pages[Object.keys(pages).find((pattern) => fits(pattern, path)) ?? ''] ?? []
  for (const name of files.map((index) => names[index] ?? '')) {
    const link = document.createElement('link')
    Object.assign(link, hintFor(name), { href: `/${name}` })
    document.head.append(link)
  }
}
