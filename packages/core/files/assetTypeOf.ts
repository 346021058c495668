/** What a file counts as in the library, by its kind. */
export const assetTypeOf = (mimeType: string): string => {
  const [, kind] = /^(image|video)\//.exec(mimeType) ?? []
  if (kind) return kind
  return /pdf|word|document|sheet|excel|presentation|powerpoint|^text\//.test(mimeType) ? 'document' : 'other'
}
