/** The page that shows one template alone, within other sites too. */
export const templatePreviewPath = '/embed/template'

/** Where an address leads that asks for this page, whatever else it names; undefined for all others. */
export function templatePreviewOf(address: string): string | undefined {
  const { pathname, search } = new URL(address)
  const isWanted = /[?&]embed=(1|true|template-preview)(?!\w)/.test(search)
  // Forms stand within other sites, too.
  return isWanted && !/^\/(embed|form)\//.test(pathname) ? templatePreviewPath + search : undefined
}
