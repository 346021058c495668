import {
  AtSign,
  CalendarDays,
  Paperclip,
  PenLine,
  Signature,
  SquareCheck,
  TextCursorInput,
  UserRound,
} from 'lucide-react'
import type { LucideIcon } from 'lucide-react'
import type { FieldBox, FieldType } from '~/packages/core/signing/envelopeFields'
import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

/** What a field is called, and its first size in points. */
export const fieldKinds: Record<FieldType, { label: Text; icon: LucideIcon; size: [width: number, height: number] }> = {
  signature: { label: text('esignature:field.signature', 'Signature'), icon: Signature, size: [170, 42] },
  initials: { label: text('esignature:field.initials', 'Initials'), icon: PenLine, size: [68, 34] },
  name: { label: text('esignature:field.name', 'Name'), icon: UserRound, size: [156, 22] },
  email: { label: text('esignature:field.email', 'Email'), icon: AtSign, size: [170, 22] },
  date: { label: text('esignature:field.date', 'Date'), icon: CalendarDays, size: [96, 22] },
  text: { label: text('esignature:field.text', 'Text'), icon: TextCursorInput, size: [156, 22] },
  checkbox: { label: text('esignature:field.checkbox', 'Checkbox'), icon: SquareCheck, size: [18, 18] },
  attachment: { label: text('esignature:field.attachment', 'Attachment'), icon: Paperclip, size: [130, 22] },
}

const signerTones: Tone[] = ['blue', 'orange', 'green', 'purple', 'pink', 'teal', 'amber', 'red']

/** The colour of a signer, by the place in the list; after the last one it begins anew. */
export function signerTone(signers: { id: string }[], signerId: string): Tone {
  const place = signers.findIndex(({ id }) => id === signerId)
  return place === -1 ? 'neutral' : signerTones[place % signerTones.length]!
}

const inside = (value: number, size: number) => Math.min(Math.max(value, 0), Math.max(0, 1 - size))

/** Keeps a box on its page. */
export function boxOnPage({ page, x, y, width, height }: FieldBox): FieldBox {
  const [wide, high] = [Math.min(Math.max(width, 0.015), 1), Math.min(Math.max(height, 0.01), 1)]
  return { page, x: inside(x, wide), y: inside(y, high), width: wide, height: high }
}
