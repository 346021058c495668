import {
  AudioLines,
  BookOpenText,
  Circle,
  File,
  FileSpreadsheet,
  FileText,
  Film,
  Image,
  LoaderCircle,
  type LucideIcon,
  Presentation,
  Sparkles,
  TriangleAlert,
} from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { type Tone, toneClasses } from '~/shared/ui/tones'
import { type KnowledgeDocument, type SourceBadge, sourceStatusBadge } from './documents'
import { fileKindOf } from './sourceFiles'

const marks: [RegExp, LucideIcon, Tone][] = [
  [/^pdf$/, FileText, 'red'],
  [/^docx?$/, FileText, 'blue'],
  [/^(xlsx?|csv)$/, FileSpreadsheet, 'green'],
  [/^pptx?$/, Presentation, 'orange'],
  [/^(txt|md|json|html?)$/, FileText, 'neutral'],
]

function markOf({ entity_type, mime_type, name }: KnowledgeDocument): { icon: LucideIcon; tone: Tone } {
  if (entity_type === 'knowledge_page') return { icon: BookOpenText, tone: 'neutral' }
  if (entity_type === 'transcription') return { icon: AudioLines, tone: 'purple' }
  const type = mime_type ?? ''
  if (type.startsWith('image/')) return { icon: Image, tone: 'amber' }
  if (type.startsWith('audio/')) return { icon: AudioLines, tone: 'purple' }
  if (type.startsWith('video/')) return { icon: Film, tone: 'purple' }
  const kind = fileKindOf(mime_type, name)
  const [, icon = File, tone = 'neutral'] = marks.find(([pattern]) => pattern.test(kind)) ?? []
  return { icon, tone }
}

/** The sign for the kind of a document, on its colour. */
export function DocumentMark({ document, size = 24 }: { document: KnowledgeDocument; size?: 24 | 36 }) {
  const { icon: Icon, tone } = markOf(document)
  return (
    <span
      className={classes(
        'flex shrink-0 items-center justify-center',
        size === 24 ? 'size-6 rounded-sm' : 'size-9 rounded-md',
        toneClasses[tone].soft,
      )}
    >
      <Icon size={size === 24 ? 14 : 18} aria-hidden />
    </span>
  )
}

const icons: Record<SourceBadge['icon'], LucideIcon> = {
  alert: TriangleAlert,
  loader: LoaderCircle,
  sparkles: Sparkles,
  circle: Circle,
}

/** How far the AI is with a document. */
export function DocumentStatusBadge({ document }: { document: KnowledgeDocument }) {
  const { t } = useTranslation('kb')
  const badge = sourceStatusBadge(document)
  if (!badge) return null
  const Icon = icons[badge.icon]
  return (
    <span
      className={classes(
        'inline-flex h-5 shrink-0 items-center gap-1 rounded-full ps-1.5 pe-2 text-xs font-medium whitespace-nowrap',
        toneClasses[badge.tone].soft,
      )}
    >
      <Icon size={12} className={classes(badge.icon === 'loader' && 'animate-spin')} aria-hidden />
      {t(badge.label.key, badge.label.english)}
    </span>
  )
}
