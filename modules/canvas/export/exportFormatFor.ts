/*
 * Picks the format in which an imported design leaves again, from its MIME type or else its kind,
 * and translates that name into the form used by the exporter.
 */
import type { DesignForm } from '~/modules/exchange/services/designs/exportDesign'

export type ExportFormat = 'pdf-standard' | 'svg' | 'jpeg' | 'png' | 'pptx'

const byMime: Record<string, ExportFormat | undefined> = {
  'application/pdf': 'pdf-standard',
  'image/svg+xml': 'svg',
  'image/jpeg': 'jpeg',
  'image/jpg': 'jpeg',
  'application/vnd.openxmlformats-officedocument.presentationml.presentation': 'pptx',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document': 'pdf-standard',
}

const byKind: Record<string, ExportFormat | undefined> = {
  pdf: 'pdf-standard',
  svg: 'svg',
  image: 'png',
  pptx: 'pptx',
  docx: 'pdf-standard',
  idml: 'pdf-standard',
}

/** In which format a design leaves that came from such a file. */
export function exportFormatFor(mimeType = '', kind = ''): ExportFormat | undefined {
  const mime = mimeType.toLowerCase()
  // A listed MIME type wins, then any other image becomes PNG, and only then does the kind count:
  // `image/gif` with `pdf` gives `png`. Unknown input gives undefined.
  return byMime[mime] ?? (mime.startsWith('image/') ? 'png' : byKind[kind.toLowerCase()])
}

export const formOf: Record<ExportFormat, DesignForm> = {
  'pdf-standard': 'pdf',
  svg: 'svg',
  jpeg: 'jpg',
  png: 'png',
  pptx: 'pptx',
}
