import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Tone } from './tones'

/** One entry of everything that lets people choose. */
export type Option<Value extends string = string> = {
  value: Value
  label: string
  icon?: LucideIcon
  /** A dot in the colour of a status. */
  tone?: Tone
  /** Whatever else stands before the label. */
  mark?: ReactNode
  /** A person, or with the shape "square" a company; the initials stand in for a missing picture. */
  face?: { url?: string | null; shape?: 'round' | 'square' }
  /** A few quiet words at the end of the row. */
  note?: ReactNode
  /** Other words by which people look for it. */
  keywords?: string
  /** Entries of one group stand together, under this heading. */
  group?: string
  disabled?: boolean
}
