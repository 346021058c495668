/** Pages of the team that people outside know, too, and the page that they have in their place. */
const pages: [RegExp, string][] = [
  [/^\/create\/social\/join$/, '/p/e'],
  [/^\/create\/social\/event\/(\w+)$/, '/p/e/$1'],
]

/** Where somebody without a sign-in is led, if there is more for them than the door. */
export function visitorAddress(pathname: string): string | undefined {
  const [page, address] = pages.find(([pattern]) => pattern.test(pathname)) ?? []
  return page && pathname.replace(page, address!)
}
