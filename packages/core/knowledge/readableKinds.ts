/** Kinds of files that have words in them, which the knowledge base can read. The database asks by the same pattern. */
export const readableKinds = '(^text/|pdf|word|document|sheet|excel|presentation|powerpoint|^audio/|^video/)'

export const hasWords = (mimeType: string | undefined): boolean => new RegExp(readableKinds).test(mimeType ?? '')
