const [start, end] = ['<!--quote-->', '<!--/quote-->']

/** A mail with what it answers or forwards, as the last thing below its text and signature. */
export const withQuote = (text: string, quote: string): string => (quote ? text + start + quote + end : text)

export function splitQuote(html: string): { text: string; quote: string } {
  const [from, to] = [html.indexOf(start), html.lastIndexOf(end)]
  if (from < 0 || to < from) return { text: html, quote: '' }
  return { text: html.slice(0, from) + html.slice(to + end.length), quote: html.slice(from + start.length, to) }
}
