/** The address of the page that frames this one, where it may be read. */
function parentSearch(): string {
  try {
    return window.parent === window ? '' : window.parent.location.search
  } catch {
    return ''
  }
}

/** First values that the address brings along. What stands in the page's own address comes before all else. */
export function readPrefillParams(): Record<string, string> {
  const [, afterHash = ''] = /^[^?]*\?(.*)$/s.exec(location.hash) ?? []
  const sources = [parentSearch(), afterHash, location.search]
  const pairs = sources.flatMap((source) => [...new URLSearchParams(source)])
  return Object.fromEntries(pairs.filter(([, value]) => value !== ''))
}
