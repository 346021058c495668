/** Lists, tables and quotes begin at the side from which their words are read, whatever the page around them. */
export const withSides = (html: string): string =>
  html.replace(/<(?:ul|ol|table|blockquote)(?=[\s>])/g, '$& dir="auto"')
