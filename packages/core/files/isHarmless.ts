const harmless = /^(image\/(?!svg)|audio\/|video\/|font\/|application\/(pdf|json)\b|text\/plain\b)/

/** Whether a browser shows a file of this type without running anything. */
export const isHarmless = (type: string): boolean => harmless.test(type)

/**
 * A file as it may open in a tab of its own. What the page itself has made an address for opens in the name of the application:
 * pages and drawings of others are shown as text there, and what no browser shows is saved.
 */
export function forTab(file: Blob): Blob {
  if (isHarmless(file.type)) return file
  const isText = /^text\/|[/+]xml\b|script\b/.test(file.type)
  return new Blob([file], { type: isText ? 'text/plain; charset=utf-8' : 'application/octet-stream' })
}
