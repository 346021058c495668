import type { ChainedCommands } from '@tiptap/core'
import {
  ArrowDownToLine,
  ArrowLeftToLine,
  ArrowRightToLine,
  ArrowUpToLine,
  Columns3,
  type LucideIcon,
  Rows3,
  TableCellsMerge,
  TableCellsSplit,
  Trash2,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'

export type TableAction = { icon: LucideIcon; label: Text; run: (chain: ChainedCommands) => ChainedCommands }

/** What can be done with the table around the caret, in the ribbon as on a phone. */
export const insertions: TableAction[] = [
  {
    icon: ArrowUpToLine,
    label: text('editor:tableToolbar.insertRowAbove', 'Insert Row Above'),
    run: (chain) => chain.addRowBefore(),
  },
  {
    icon: ArrowLeftToLine,
    label: text('editor:tableToolbar.insertColumnLeft', 'Insert Column Left'),
    run: (chain) => chain.addColumnBefore(),
  },
  {
    icon: ArrowDownToLine,
    label: text('editor:tableToolbar.insertRowBelow', 'Insert Row Below'),
    run: (chain) => chain.addRowAfter(),
  },
  {
    icon: ArrowRightToLine,
    label: text('editor:tableToolbar.insertColumnRight', 'Insert Column Right'),
    run: (chain) => chain.addColumnAfter(),
  },
]

export const merging: TableAction[] = [
  {
    icon: TableCellsMerge,
    label: text('editor:tableToolbar.mergeCells', 'Merge cells'),
    run: (chain) => chain.mergeCells(),
  },
  {
    icon: TableCellsSplit,
    label: text('editor:tableToolbar.splitCell', 'Split cell'),
    run: (chain) => chain.splitCell(),
  },
]

export const deletions: TableAction[] = [
  { icon: Rows3, label: text('editor:tableToolbar.deleteRow', 'Delete row'), run: (chain) => chain.deleteRow() },
  {
    icon: Columns3,
    label: text('editor:tableToolbar.deleteColumn', 'Delete column'),
    run: (chain) => chain.deleteColumn(),
  },
  { icon: Trash2, label: text('editor:tableToolbar.deleteTable', 'Delete table'), run: (chain) => chain.deleteTable() },
]
