import { FileImage, FileMusic, FileText, FileVideo, File, type LucideIcon } from 'lucide-react'

const icons: [words: RegExp, icon: LucideIcon][] = [
  [/image/, FileImage],
  [/video/, FileVideo],
  [/audio/, FileMusic],
  [/pdf|doc|text/, FileText],
]

/** What kind of file something is, by its type. */
export function AssetTypeIcon({ type, size = 16 }: { type: string | null | undefined; size?: number }) {
  const Icon = icons.find(([words]) => words.test((type ?? '').toLowerCase()))?.[1] ?? File
  return <Icon size={size} aria-hidden />
}
