const secrets = ['access_token', 'refresh_token', 'token', 'code', 'link', 'proof', 'signer', 'verify']

/** The end of a link for people outside, which stands for whoever got it. */
const linkEnd = /^(\/p\/[^/]+\/)[^/]+/

/** An address fit for a report: signing in leaves tokens in the fragment and in the query. */
export function addressWithoutSecrets(address: string): string {
  try {
    const url = new URL(address)
    url.hash = ''
    url.pathname = url.pathname.replace(linkEnd, '$1-')
    for (const name of secrets) if (url.searchParams.has(name)) url.searchParams.set(name, '')
    return url.href
  } catch {
    return address.replace(/[?#][^]*/, '')
  }
}
