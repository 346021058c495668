import {
  AlignLeft,
  AtSign,
  CalendarDays,
  ChevronDownCircle,
  EyeOff,
  Hash,
  ListChecks,
  Paperclip,
  Phone,
  SquareCheck,
  Type,
  type LucideIcon,
} from 'lucide-react'
import type { FormFieldType } from '~/packages/core/forms/contactForm'

export const fieldIcons: Record<FormFieldType, LucideIcon> = {
  text: Type,
  textarea: AlignLeft,
  email: AtSign,
  phone: Phone,
  number: Hash,
  date: CalendarDays,
  select: ChevronDownCircle,
  multiselect: ListChecks,
  checkbox: SquareCheck,
  file: Paperclip,
  hidden: EyeOff,
}
