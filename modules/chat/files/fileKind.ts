import { text, type Text } from '~/packages/core/text'

const kinds: [Text, RegExp][] = [
  [text('chat:kind.pdf', 'PDF'), /pdf/],
  [text('chat:kind.sheet', 'Spreadsheet'), /excel|spreadsheet|csv|\.(xlsx?|ods)$/],
  [text('chat:kind.slides', 'Presentation'), /powerpoint|presentation|\.(pptx?|odp|key)$/],
  [text('chat:kind.document', 'Document'), /msword|wordprocessing|opendocument\.text|rtf|\.(docx?|odt|pages)$/],
  [text('chat:kind.archive', 'Archive'), /zip|x-tar|compressed|\.(zip|rar|7z|t?gz|tar)$/],
  [text('chat:kind.text', 'Text'), /^text\/|json|xml|\.(txt|md|log)$/],
]

/** What people call a file of this kind. Of its name only the ending says so. */
export function fileKind({ type, name }: { type: string; name: string }): Text {
  const signs = [type, name.slice(name.lastIndexOf('.'))].map((sign) => sign.toLowerCase())
  return kinds.find(([, words]) => signs.some((sign) => words.test(sign)))?.[0] ?? text('chat:kind.file', 'File')
}
