/*
 * Gathers title, description, site name and picture from a page's markup, preferring the tags
 * meant for sharing and falling back to the title element and the host name.
 */
import { plain } from '~/backend/functions/auth/onboarding/brandFacts'
import { elementsOf, tagsOf } from '~/packages/core/markup/elementsOf'

/** What a page says of itself for others who link to it. */
export function factsOfHead(html: string, address: string) {
  // Of two tags with the same name the later one counts.
  const named = new Map(
    tagsOf(html, 'meta').map(({ property, name, content }) => [(property ?? name ?? '').toLowerCase(), content]),
  )
  // The order of names is the order of preference; empty contents are passed over.
  const first = (...names: string[]) => plain(names.map((name) => named.get(name)).find(Boolean))
  const image = first('og:image:secure_url', 'og:image', 'twitter:image')
  return {
    title: first('og:title', 'twitter:title') ?? plain(elementsOf(html, 'title')[0]?.inside),
    description: first('og:description', 'description', 'twitter:description'),
    siteName: first('og:site_name') ?? new URL(address).hostname.replace(/^www\./, ''),
    image: image && URL.canParse(image, address) ? new URL(image, address).href : undefined,
  }
}
