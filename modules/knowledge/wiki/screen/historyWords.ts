import type { Translate } from '~/packages/core/translations'
import {
  ArrowDownUp,
  Bold,
  Code,
  Heading1,
  Heading2,
  Heading3,
  Italic,
  Layers,
  Link2,
  type LucideIcon,
  Merge,
  Minus,
  Pilcrow,
  Plus,
  Quote,
  Split,
  SquareCode,
  Strikethrough,
  Table2,
  Trash2,
  Type,
  ALargeSmall,
  Underline,
} from 'lucide-react'
import type { BlockOperation } from '~/modules/knowledge/wiki/page/blockOperations'
import type { StepName } from '~/modules/knowledge/wiki/page/pageHistory'

export type EntryIcon = { icon: LucideIcon; tone?: string }

const byName: [string | RegExp, LucideIcon][] = [
  ['heading 1', Heading1],
  ['heading 2', Heading2],
  ['heading 3', Heading3],
  ['quote', Quote],
  ['code block', SquareCode],
  ['normal', Pilcrow],
  ['text size', ALargeSmall],
  ['bold', Bold],
  ['italic', Italic],
  ['underline', Underline],
  ['strikethrough', Strikethrough],
  [/inline code|code(?!.*block)/, Code],
  ['link', Link2],
  ['removed', Minus],
]
const byType: Record<BlockOperation['type'], EntryIcon> = {
  create_block: { icon: Plus, tone: 'text-green-text' },
  delete_block: { icon: Trash2, tone: 'text-red-text' },
  update_block: { icon: Type, tone: 'text-blue-text' },
  move_block: { icon: ArrowDownUp, tone: 'text-orange-text' },
  merge_blocks: { icon: Merge, tone: 'text-purple-text' },
  split_block: { icon: Split, tone: 'text-purple-text' },
  beside_blocks: { icon: Table2, tone: 'text-blue-text' },
  batch: { icon: Layers, tone: 'text-muted-foreground' },
}

/** The icon of a step: by what it is called, else by what it did. */
export function historyEntryIcon(type: string, description: string): EntryIcon {
  const name = description.toLowerCase()
  const [, icon] = byName.find(([part]) => (typeof part === 'string' ? name.includes(part) : part.test(name))) ?? []
  if (icon) return { icon }
  return Object.entries(byType).find(([one]) => one === type)?.[1] ?? { icon: Plus }
}

export function stepName(name: StepName, t: Translate): string {
  const names: Record<StepName, string> = {
    Writing: t('kb:steps.writing', 'Writing'),
    Normal: t('kb:steps.normal', 'Normal text'),
    'Heading 1': t('kb:wiki.heading1', 'Heading 1'),
    'Heading 2': t('kb:wiki.heading2', 'Heading 2'),
    'Heading 3': t('kb:wiki.heading3', 'Heading 3'),
    'Bulleted list': t('kb:wiki.bulletedList', 'Bulleted list'),
    'Numbered list': t('kb:wiki.numberedList', 'Numbered list'),
    Checklist: t('kb:wiki.checklist', 'Checklist'),
    Quote: t('kb:wiki.quote', 'Quote'),
    'Call-out': t('kb:wiki.callout', 'Callout'),
    'Code block': t('kb:steps.codeBlock', 'Code block'),
    Bold: t('writing:bold', 'Bold'),
    Italic: t('writing:italic', 'Italic'),
    Underline: t('writing:underline', 'Underline'),
    Strikethrough: t('writing:strike', 'Strikethrough'),
    'Inline code': t('kb:steps.inlineCode', 'Inline code'),
    Link: t('writing:link', 'Link'),
    'Link removed': t('kb:steps.linkRemoved', 'Link removed'),
    Mention: t('kb:wiki.mention', 'Mention'),
    'New block': t('kb:steps.newBlock', 'New block'),
    Deleted: t('kb:steps.deleted', 'Deleted'),
    Moved: t('kb:steps.moved', 'Moved'),
    Joined: t('kb:steps.joined', 'Joined'),
    Split: t('kb:steps.split', 'Split'),
    Pasted: t('kb:steps.pasted', 'Pasted'),
    Table: t('kb:wiki.table', 'Table'),
    Database: t('kb:database.database', 'Database'),
    Checked: t('kb:steps.checked', 'Checked or unchecked'),
  }
  return names[name]
}
