import {
  Bell,
  Bot,
  CalendarOff,
  CircleCheck,
  Clock,
  Columns3,
  Contact,
  Download,
  FolderOpen,
  GitFork,
  Handshake,
  Inbox,
  LifeBuoy,
  ListPlus,
  Mail,
  MessageSquare,
  NotebookPen,
  Printer,
  Repeat,
  Share2,
  Sparkles,
  Split,
  Stamp,
  Tag,
  Zap,
  Filter,
  type LucideIcon,
} from 'lucide-react'
import type { NodeConfig, NodeType, WorkflowNode } from '~/packages/core/automations/workflowNode'

/** By the names that the catalogue gives them. */
const icons: Record<string, LucideIcon> = {
  bell: Bell,
  'calendar-off': CalendarOff,
  'circle-check': CircleCheck,
  clock: Clock,
  contact: Contact,
  download: Download,
  'folder-open': FolderOpen,
  handshake: Handshake,
  inbox: Inbox,
  'life-buoy': LifeBuoy,
  'list-plus': ListPlus,
  mail: Mail,
  'message-square': MessageSquare,
  'notebook-pen': NotebookPen,
  printer: Printer,
  'share-2': Share2,
  stamp: Stamp,
  tag: Tag,
}
const kindIcons: Record<Exclude<NodeType, 'trigger' | 'action'>, LucideIcon> = {
  condition: Filter,
  switch: GitFork,
  parallel: Columns3,
  loop: Repeat,
  ai_decision: Sparkles,
  ai_agent: Bot,
}

export const catalogueIcon = (name: string | null | undefined): LucideIcon => icons[name ?? ''] ?? Zap

export const stepIcon = (
  { type, config }: Pick<WorkflowNode, 'type' | 'config'>,
  named?: string | null,
): LucideIcon => {
  if (type === 'trigger' || type === 'action') return catalogueIcon(named)
  return type === 'condition' && config.branch_mode ? Split : kindIcons[type]
}

const newCase = () => ({ id: crypto.randomUUID(), value: '', lanes: [] })

/** How steps begin that are no actions. */
const firstConfigs: Partial<Record<NodeType, () => NodeConfig>> = {
  condition: () => ({ conditions: [{ field: '', operator: '' }] }),
  switch: () => ({ cases: [newCase(), newCase()], default_lanes: [] }),
  ai_decision: () => ({ cases: [newCase(), newCase()], default_lanes: [] }),
  parallel: () => ({ lanes: [[], []] }),
  loop: () => ({ loop_lanes: [] }),
  ai_agent: () => ({ allowed_actions: [] }),
}

export const newStep = (type: NodeType, category: string = type): WorkflowNode => ({
  id: crypto.randomUUID(),
  type,
  category,
  config: firstConfigs[type]?.() ?? {},
})
