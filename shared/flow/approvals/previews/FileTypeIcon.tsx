import { File, FileText, Film, Image } from 'lucide-react'

/** The sign of a file by its type: "image/png". */
export function FileTypeIcon({ fileType = '' }: { fileType?: string }) {
  const type = fileType.toLowerCase()
  if (type.startsWith('image')) return <Image size={16} className="shrink-0 text-blue-text" aria-hidden />
  if (type.startsWith('video')) return <Film size={16} className="shrink-0 text-purple-text" aria-hidden />
  if (type.startsWith('text') || type.includes('pdf') || type.includes('doc')) {
    return <FileText size={16} className="shrink-0 text-amber-text" aria-hidden />
  }
  return <File size={16} className="shrink-0 text-muted-foreground" aria-hidden />
}
