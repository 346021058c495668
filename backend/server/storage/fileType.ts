const wellFormed = /^[\w.+-]+\/[\w.+-]+(;\s*charset=[\w-]+)?$/

/** The one type that a file has. A browser may choose among several, or guess at what it cannot read. */
export function fileType(given: string): string {
  const type = given.trim().toLowerCase()
  return wellFormed.test(type) ? type : 'application/octet-stream'
}

/** A stored script must not be taken for one of the application's own. */
export const isScript = (type: string) => /(java|ecma|j|live)script/.test(type)
