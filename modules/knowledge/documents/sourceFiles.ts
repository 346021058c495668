/*
 * Decides whether a file may be taken by its size and type, and finds the short name of its kind
 * for display. The kind comes from the MIME type where that says enough, and otherwise from the
 * ending of the name. Messages are translated at the moment of the call, outside any component.
 */
import { isAcceptedSource, mostSourceBytes } from '~/packages/core/knowledge/acceptedSources'
import { translations } from '~/packages/core/translations'
import { fileSize } from '~/shared/files/fileSize'
import type { KnowledgeDocument } from './documents'

/** Whether a file can go into the knowledge base, or why not. */
export function validateSourceFile({ size, name, type }: Pick<File, 'size' | 'name' | 'type'>): {
  valid: boolean
  error: string | null
} {
  const { t, language } = translations
  // A file of exactly the maximum passes. One that is both too large and of the wrong type is told
  // about its size alone.
  if (size > mostSourceBytes) {
    const sizes = { size: fileSize(size, language), maximum: fileSize(mostSourceBytes, language) }
    const error = t('kb:upload.tooLarge', 'File too large ({{size}}). Maximum is {{maximum}}.', sizes)
    return { valid: false, error }
  }
  if (isAcceptedSource(name, type)) return { valid: true, error: null }
  const error = t(
    'kb:upload.unsupported',
    'File type not supported. Supported: PDF, Word, Excel, PowerPoint, images, audio, text files.',
  )
  return { valid: false, error }
}

/**
 * The first pattern that matches wins, so the order counts.
 */
const kinds: [string, RegExp][] = [
  ['pdf', /pdf/],
  ['docx', /word|docx/],
  ['pptx', /presentation|pptx/],
  ['xlsx', /spreadsheet|xlsx/],
  ['json', /json/],
  ['txt', /text\/plain/],
  ['md', /text\/markdown/],
]

/** What kind of file it is, in as few letters as people use for it. */
export function fileKindOf(mimeType: string | null, name: string): string {
  const type = mimeType ?? ''
  const known = kinds.find(([, pattern]) => pattern.test(type))
  if (known) return known[0]
  // So 'audio/mpeg' becomes 'mp3' and 'video/mp4' becomes 'mp4', while 'image/' with nothing after
  // it becomes 'img'.
  const [, medium, subtype] = /^(image|audio|video)\/(.*)$/.exec(type) ?? []
  if (medium === 'image') return subtype || 'img'
  if (medium) return (medium === 'audio' ? subtype?.replace('mpeg', 'mp3') : subtype) || medium
  // 'Report.PDF' gives 'pdf'. An ending of more than five characters, or a name like '.env' with
  // nothing before its dot, gives 'file'.
  return /^.+\.([^.]{1,5})$/s.exec(name)?.[1]?.toLowerCase() ?? 'file'
}

/** The same in a list, where pages stand among files. */
export const shownKind = ({ entity_type, mime_type, name }: KnowledgeDocument): string =>
  entity_type === 'knowledge_page'
    ? translations.t('kb:page', 'Page')
    : entity_type === 'transcription'
      ? translations.t('kb:recording', 'Recording')
      : fileKindOf(mime_type, name).toUpperCase()
