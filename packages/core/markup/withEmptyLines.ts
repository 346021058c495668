/** Written text in which lines that were left empty have their height for every reader: most programs show nothing of an empty paragraph. */
export const withEmptyLines = (html: string): string => html.replace(/(<p\b[^<>]*>)<\/p>/g, '$1<br></p>')
