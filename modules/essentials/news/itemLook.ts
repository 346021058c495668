import {
  AtSign,
  Bell,
  CalendarPlus,
  CircleCheck,
  Download,
  Handshake,
  Import,
  LifeBuoy,
  Receipt,
  Stamp,
  Users,
  type LucideIcon,
} from 'lucide-react'
import type { Tone } from '~/shared/ui/tones'
import type { CatchUpItem } from './catchUp'

type Look = [LucideIcon, Tone]

/** By the beginning of what an entry is about: its record, else its kind. */
const looks: [start: string, look: Look][] = [
  ['approval', [Stamp, 'amber']],
  ['export', [Download, 'purple']],
  ['support_ticket', [LifeBuoy, 'orange']],
  ['deal', [Handshake, 'green']],
  ['contact', [Users, 'blue']],
  ['company', [Users, 'blue']],
  ['invoice', [Receipt, 'teal']],
  ['task', [CircleCheck, 'blue']],
  ['calendar', [CalendarPlus, 'teal']],
  ['meeting', [CalendarPlus, 'teal']],
  ['mention', [AtSign, 'pink']],
  ['import', [Import, 'green']],
  ['drive_import', [Import, 'green']],
  ['workspace_migration', [Import, 'green']],
  ['member', [Users, 'neutral']],
]

export function lookOf(item: CatchUpItem): Look {
  if (item.source === 'offer') return [item.ref.icon, item.ref.tone]
  const subjects = item.source === 'request' ? [item.ref.kind] : [item.ref.related_entity_type, item.ref.type]
  const found = looks.find(([start]) => subjects.some((subject) => subject?.startsWith(start)))
  return found?.[1] ?? [Bell, 'neutral']
}
