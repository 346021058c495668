const endings: Record<string, string> = {
  'video/mp4': 'mp4',
  'video/webm': 'webm',
  'video/x-matroska': 'mkv',
  'video/quicktime': 'mov',
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'image/webp': 'webp',
}
/** How the name of a file ends that is of this type. */
export const endingOf = (type: string): string => endings[type.split(';')[0] ?? ''] ?? 'mp4'
