import { Info, Megaphone, OctagonAlert, Sparkles, TriangleAlert, Wrench, type LucideIcon } from 'lucide-react'
import type { Tone } from '~/shared/ui/tones'

const looks: Record<string, [LucideIcon, Tone]> = {
  critical: [OctagonAlert, 'red'],
  warning: [TriangleAlert, 'amber'],
  maintenance: [Wrench, 'amber'],
  feature: [Sparkles, 'purple'],
  info: [Info, 'blue'],
}

export const lookOfAnnouncement = (type: string | null): [LucideIcon, Tone] =>
  looks[type ?? 'info'] ?? [Megaphone, 'blue']
