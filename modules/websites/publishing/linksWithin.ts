type Link = { address: string; words: string }

/** "/über/?a=1#team" and "/%C3%BCber" both lead to "/über". */
function pageAt(href: string): string {
  const path = href.replace(/[?#].*/s, '').replace(/(.)\/$/, '$1')
  try {
    return decodeURI(path)
  } catch {
    return path
  }
}

/** The links of a page that lead on within its site. */
export const linksWithin = (page: ParentNode): Link[] =>
  Array.from(page.querySelectorAll('a[href^="/"]'), (link) => ({
    address: pageAt(link.getAttribute('href') ?? ''),
    words: (link.textContent ?? '').replace(/\s+/g, ' ').trim(),
  }))

/** What the shop adds to the pages of a site, files, and other hosts. */
const isElsewhere = /^\/(\/|(products|checkout|storage|images)\/)/

/** The links whose page is not among the addresses of the site, each address once, with its words. */
export const goneLinks = (page: ParentNode, addresses: ReadonlySet<string>): Map<string, string> =>
  new Map(
    linksWithin(page).flatMap(({ address, words }) =>
      addresses.has(address) || isElsewhere.test(address) ? [] : [[address, words] as const],
    ),
  )
