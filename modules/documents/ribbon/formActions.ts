import { Calendar, type LucideIcon, SquareCheck, TextCursorInput } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'

/** Fields that are filled in within the text. */
export const formActions: { type: string; icon: LucideIcon; label: Text }[] = [
  { type: 'formTextField', icon: TextCursorInput, label: text('editor:ribbon.textField', 'Text field') },
  { type: 'formCheckbox', icon: SquareCheck, label: text('editor:ribbon.checkbox', 'Checkbox') },
  { type: 'formDateField', icon: Calendar, label: text('editor:ribbon.datePicker', 'Date') },
]
