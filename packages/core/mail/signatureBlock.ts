const block = /<div style="margin-top:16px"><!--signature-->([\s\S]*?)<!--\/signature--><\/div>/

/** A mail with its signature, as a block that can be told from the text. */
export const withSignature = (body: string, signature: string): string =>
  signature ? `${body}<div style="margin-top:16px"><!--signature-->${signature}<!--/signature--></div>` : body

/** The text of a mail apart from its signature, which is empty where there is none. */
export function splitSignature(html: string): { body: string; signature: string } {
  return { body: html.replace(block, ''), signature: block.exec(html)?.[1] ?? '' }
}
