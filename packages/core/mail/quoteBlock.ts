const block = /<!--quote-->([\s\S]*)<!--\/quote-->/

/** A mail with what it answers or forwards, as the last thing below its text and signature. */
export const withQuote = (text: string, quote: string): string =>
  quote ? `${text}<!--quote-->${quote}<!--/quote-->` : text

export function splitQuote(html: string): { text: string; quote: string } {
  return { text: html.replace(block, ''), quote: block.exec(html)?.[1] ?? '' }
}
