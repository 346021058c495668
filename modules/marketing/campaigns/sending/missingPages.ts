import { queryOptions } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'

/** Beyond these a mail has more links than readers follow. */
const most = 15

/** Addresses in a mail by the words that lead there; those with fields are another for each reader. */
export function addressesIn(html: string): Map<string, string> {
  const found = new Map<string, string>()
  for (const link of new DOMParser().parseFromString(html, 'text/html').querySelectorAll('a[href]')) {
    const address = link.getAttribute('href')?.trim() ?? ''
    const words = link.textContent.replace(/\s+/g, ' ').trim() || address
    if (/^https?:\/\/[^{}]+$/i.test(address) && !found.has(address)) found.set(address, words)
  }
  return found
}

/** The words of links behind which nobody finds a page. */
export const missingPagesQuery = (html: string) =>
  queryOptions({
    queryKey: ['missing-pages', html],
    queryFn: async () => {
      const links = [...addressesIn(html)].slice(0, most)
      const missing = await Promise.all(
        links.map(async ([url, words]) => {
          // Where nothing is known, nothing is said.
          const page = await callFunction('validate-landing-page', { url }).catch(() => undefined)
          return page?.is_missing ? [words] : []
        }),
      )
      return [...new Set(missing.flat())]
    },
  })
