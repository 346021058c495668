const [start, end] = ['<div style="margin-top:16px"><!--signature-->', '<!--/signature--></div>']

/** A mail with its signature, as a block that can be told from the text. */
export const withSignature = (body: string, signature: string): string =>
  signature ? body + start + signature + end : body

/** The text of a mail apart from its signature, which is empty where there is none. */
export function splitSignature(html: string): { body: string; signature: string } {
  const from = html.indexOf(start)
  const to = html.indexOf(end, from)
  if (from < 0 || to < 0) return { body: html, signature: '' }
  return { body: html.slice(0, from) + html.slice(to + end.length), signature: html.slice(from + start.length, to) }
}
