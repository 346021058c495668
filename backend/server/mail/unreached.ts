/** In words, why a mail server could not be reached. Undefined where it was. */
export function unreached(error: unknown): string | undefined {
  const [, code, host] = /\b(ENOTFOUND|ECONNREFUSED|ETIMEDOUT|EHOSTUNREACH) (\S+)/.exec(String(error)) ?? []
  if (!host) return undefined
  return code === 'ENOTFOUND' ? `There is no server called ${host}` : `${host} cannot be reached`
}
