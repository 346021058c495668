const ownMachine = ['127.0.0.1', 'localhost']

/** The origins under which people open this application: on one machine it has two names. */
export function ownOrigins(home: string): string[] {
  const url = new URL(home)
  const names = ownMachine.includes(url.hostname) ? ownMachine : [url.hostname]
  return names.map((name) => `${url.protocol}//${name}${url.port && `:${url.port}`}`)
}

/** Where a link or a sign-in may lead: an address of this application, else its start. */
export function ownAddress(wanted: string | null | undefined, home: string): string {
  const url = wanted ? URL.parse(wanted, home) : null
  return url && ownOrigins(home).includes(url.origin) && !url.username && !url.password ? url.href : `${home}/`
}
