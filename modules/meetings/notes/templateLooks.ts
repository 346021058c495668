import {
  BookOpen,
  Brain,
  FileText,
  FolderKanban,
  GraduationCap,
  Handshake,
  type LucideIcon,
  MessagesSquare,
  Phone,
  Scale,
  ScrollText,
  Stethoscope,
  TrendingUp,
  UserSearch,
  Users,
} from 'lucide-react'
import type { Tone } from '~/shared/ui/tones'

const icons: [words: string[], icon: LucideIcon][] = [
  [['meeting'], Users],
  [['project'], FolderKanban],
  [['one-on-one', '1:1'], MessagesSquare],
  [['sales'], TrendingUp],
  [['discovery', 'call'], Phone],
  [['deal'], Handshake],
  [['interview'], UserSearch],
  [['clinical', 'soap', 'patient', 'medical', 'therapy', 'psych'], Stethoscope],
  [['mental', 'intake', 'cognitive'], Brain],
  [['legal', 'deposition', 'litigation'], Scale],
  [['contract', 'compliance'], ScrollText],
  [['lecture', 'education', 'class', 'research'], GraduationCap],
  [['seminar', 'study', 'academic'], BookOpen],
]

/** What a template is about, by the first of these words in its English name. */
export function templateIconFor(name: string): LucideIcon {
  const lower = name.toLowerCase()
  return icons.find(([words]) => words.some((word) => lower.includes(word)))?.[1] ?? FileText
}

const colours: Record<string, Tone> = {
  general: 'blue',
  sales: 'green',
  hr: 'purple',
  financial: 'amber',
  psychology: 'pink',
  psychiatry: 'pink',
  medical_general: 'pink',
  legal_corporate: 'neutral',
  legal_litigation: 'neutral',
  education: 'teal',
  research: 'teal',
}

export const verticalColourFor = (vertical: string): Tone => colours[vertical] ?? 'neutral'
