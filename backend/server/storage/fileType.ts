const wellFormed = /^[\w.+-]+\/[\w.+-]+(;\s*charset=[\w-]+)?$/

/** The one type that a file has. A browser may choose among several, or guess at what it cannot read. */
export function fileType(given: string): string {
  const type = given.trim().toLowerCase()
  return wellFormed.test(type) ? type : 'application/octet-stream'
}

const harmless = /^(image\/(?!svg)|audio\/|video\/|font\/|application\/(pdf|json)\b|text\/plain\b)/

/** What a browser shows without running anything. All else opens in a sandbox: no scripts, no sign-in, no origin. */
export const isHarmless = (type: string) => harmless.test(type)

/** A stored script must not be taken for one of the application's own. */
export const isScript = (type: string) => /(java|ecma|j|live)script/.test(type)
