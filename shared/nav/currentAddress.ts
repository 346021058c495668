/** Beginnings of addresses that pages once had; links to them are still about. */
const moved: [before: RegExp, now: string][] = [
  [/^\/(growth|grow)(?=[/?#]|$)/, '/customers'],
  [/^\/essentials\/chat(?=[/?#]|$)/, '/chat'],
  [/^\/customers\/contacts\?tab=deals\b/, '/customers/deals'],
]

/** Where a page stands today. */
export const currentAddress = (address: string): string =>
  moved.reduce((found, [before, now]) => found.replace(before, now), address)
