import type { Translate } from '~/packages/core/translations'
import {
  Code,
  Database,
  Heading1,
  Heading2,
  Heading3,
  Image,
  Info,
  List,
  ListChecks,
  ListOrdered,
  type LucideIcon,
  Minus,
  Quote,
  Table,
  Type,
} from 'lucide-react'
import type { BlockType } from '~/modules/knowledge/wiki/page/blocks'

export type BlockChoice = { value: BlockType; label: string; icon: LucideIcon; /** How one types it. */ note?: string }

/** All that a line can be. */
export const blockChoices = (t: Translate): BlockChoice[] => [
  { value: 'paragraph', label: t('kb:wiki.text', 'Text'), icon: Type },
  { value: 'heading1', label: t('kb:wiki.heading1', 'Heading 1'), icon: Heading1, note: '#' },
  { value: 'heading2', label: t('kb:wiki.heading2', 'Heading 2'), icon: Heading2, note: '##' },
  { value: 'heading3', label: t('kb:wiki.heading3', 'Heading 3'), icon: Heading3, note: '###' },
  { value: 'bullet_list', label: t('kb:wiki.bulletedList', 'Bulleted list'), icon: List, note: '-' },
  { value: 'numbered_list', label: t('kb:wiki.numberedList', 'Numbered list'), icon: ListOrdered, note: '1.' },
  { value: 'checklist', label: t('kb:wiki.checklist', 'Checklist'), icon: ListChecks, note: '[]' },
  { value: 'quote', label: t('kb:wiki.quote', 'Quote'), icon: Quote, note: '>' },
  { value: 'callout', label: t('kb:wiki.callout', 'Callout'), icon: Info },
  { value: 'code', label: t('kb:wiki.code', 'Code'), icon: Code, note: '```' },
  { value: 'picture', label: t('kb:wiki.picture', 'Image'), icon: Image },
  { value: 'table', label: t('kb:wiki.table', 'Table'), icon: Table },
  { value: 'database', label: t('kb:database.database', 'Database'), icon: Database },
  { value: 'divider', label: t('kb:wiki.divider', 'Divider'), icon: Minus, note: '---' },
]
