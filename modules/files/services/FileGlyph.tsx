import { AudioLines, File, FileSpreadsheet, FileText, Film, Image, PenTool, Presentation } from 'lucide-react'
import { storedFile, type LibraryFile } from './libraryFile'

const designMarks: Record<string, { words: string; ground: string; ink: string }> = {
  ai: { words: 'Ai', ground: '#330000', ink: '#FF9A00' },
  psd: { words: 'Ps', ground: '#001E36', ink: '#31A8FF' },
  indd: { words: 'Id', ground: '#49021F', ink: '#FF3366' },
}
const quietMarks: Record<string, string> = { eps: 'EPS', ttf: 'F', otf: 'F', woff: 'F', woff2: 'F' }

const figmaShapes = [
  ['#F24E1E', 'M4 0h4v6H4a3 3 0 0 1 0-6z'],
  ['#FF7262', 'M8 0h4a3 3 0 0 1 0 6H8z'],
  ['#A259FF', 'M4 6h4v6H4a3 3 0 0 1 0-6z'],
  ['#1ABCFE', 'M11 6a3 3 0 1 1 0 6 3 3 0 0 1 0-6z'],
  ['#0ACF83', 'M4 12h4v3a3 3 0 1 1-4-3z'],
] as const

/** The mark of a file that only a design program or a typeface gives a look. */
export function DesignFileIcon({ ending, size }: { ending: string; size: number }) {
  const height = size * 0.8
  if (ending === 'fig') {
    return (
      <svg width={size} height={height} viewBox="-3 0 22 18" aria-hidden>
        {figmaShapes.map(([color, shape]) => (
          <path key={color} fill={color} d={shape} />
        ))}
      </svg>
    )
  }
  const mark = designMarks[ending]
  const quiet = quietMarks[ending]
  if (!mark && !quiet) return null
  const textSize = size * (mark ? 0.36 : quiet === 'EPS' ? 0.28 : 0.44)
  return (
    <svg width={size} height={height} className="text-muted-foreground" aria-hidden>
      <rect
        width={size}
        height={height}
        rx={size * 0.1}
        fill={mark?.ground ?? 'currentColor'}
        fillOpacity={mark ? 1 : quiet === 'EPS' ? 0.12 : 0.15}
      />
      <text
        x="50%"
        y="50%"
        dy=".36em"
        textAnchor="middle"
        fill={mark?.ink ?? 'currentColor'}
        fontSize={textSize}
        fontWeight={600}
        fontFamily={quiet === 'F' ? 'Georgia, serif' : 'system-ui, sans-serif'}
      >
        {mark?.words ?? quiet}
      </text>
    </svg>
  )
}

const icons = {
  design: PenTool,
  image: Image,
  video: Film,
  audio: AudioLines,
  table: FileSpreadsheet,
  slides: Presentation,
  text: FileText,
  other: File,
}

type Shown = Pick<LibraryFile, 'name' | 'type' | 'metadata' | 'web_edit_url'>

function kindOf({ name, type, metadata, web_edit_url }: Shown): keyof typeof icons {
  const kind = `${storedFile({ metadata }).mimeType} ${name}`.toLowerCase()
  if (web_edit_url?.startsWith('/create/sheet')) return 'table'
  if (web_edit_url) return web_edit_url.startsWith('/create/document-editor') ? 'text' : 'design'
  if (type === 'image') return 'image'
  if (type === 'video') return 'video'
  if (kind.startsWith('audio/')) return 'audio'
  if (/sheet|excel|csv/.test(kind)) return 'table'
  if (/presentation|powerpoint|\.pptx?/.test(kind)) return 'slides'
  return /pdf|word|document|text/.test(kind) ? 'text' : 'other'
}

/** Stands for a file without a picture. */
export function FileGlyph({ file, size = 48 }: { file: Shown; size?: number }) {
  const ending = file.name.split('.').at(-1)?.toLowerCase() ?? ''
  const hasMark = ending in designMarks || ending in quietMarks || ending === 'fig'
  if (hasMark) return <DesignFileIcon ending={ending} size={size} />
  const Icon = icons[kindOf(file)]
  return <Icon size={size > 32 ? 28 : 16} className="text-subtle-foreground" aria-hidden />
}
