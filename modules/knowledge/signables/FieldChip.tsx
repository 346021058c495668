import { CalendarDays, PenLine, TextCursorInput } from 'lucide-react'
import type { SignableField } from '~/packages/core/knowledge/signableDocument'

const icons = { text: TextCursorInput, date: CalendarDays, signature: PenLine }

/** The place of a field in a document that nobody has filled in yet. */
export function FieldChip({ field }: { field: SignableField | undefined }) {
  if (!field) return null
  const Icon = icons[field.type]
  return (
    <span className="inline-flex items-center gap-1 rounded-sm bg-primary/10 px-1.5 align-baseline text-sm font-medium text-primary-text">
      <Icon size={13} className="shrink-0" aria-hidden />
      {field.label || field.key}
    </span>
  )
}
