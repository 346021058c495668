/** Where the content of a project of this kind is stored, with a file for each save. */
export const contentBucketOf = (kind: string | null | undefined): string =>
  kind === 'document' ? 'document-bodies' : 'design-content'
