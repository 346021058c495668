export type PreviewKind = 'pdf' | 'excel' | 'powerpoint' | 'word' | 'text' | 'default'

const kinds: [PreviewKind, RegExp, RegExp][] = [
  ['pdf', /pdf/, /\.pdf$/],
  ['excel', /excel|spreadsheet/, /\.xlsx?$/],
  ['powerpoint', /powerpoint|presentation/, /\.pptx?$/],
  ['word', /word|document/, /\.docx?$/],
  ['text', /text/, /\.txt$/],
]

/** How a file is shown. The first that fits by its type or its name. */
export function fileKindOf(mimeType: string | null, fileName: string): PreviewKind {
  const [type, name] = [(mimeType ?? '').toLowerCase(), fileName.toLowerCase()]
  return kinds.find(([, ofType, ofName]) => ofType.test(type) || ofName.test(name))?.[0] ?? 'default'
}
