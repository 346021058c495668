import { AlignLeft, Calendar, CircleDot, Hash, Link2, ToggleLeft, Type, type LucideIcon } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

export type OwnFieldType = 'text' | 'long_text' | 'number' | 'date' | 'yes_no' | 'choice' | 'link'

/** A field that a product has beside those of all products. */
export type OwnField = {
  id: string
  label: string
  type: OwnFieldType
  value?: string | number | boolean | null
  /** What there is to choose from. */
  options?: string[]
  /** Customers don't read it in a shop. */
  isInternal?: boolean
}

export const ownFieldTypes: Record<OwnFieldType, { icon: LucideIcon; label: Text; description: Text }> = {
  text: {
    icon: Type,
    label: text('products:own.text', 'Text'),
    description: text('products:own.textUse', 'A few words'),
  },
  long_text: {
    icon: AlignLeft,
    label: text('products:own.longText', 'Long text'),
    description: text('products:own.longTextUse', 'Several lines'),
  },
  number: {
    icon: Hash,
    label: text('products:own.number', 'Number'),
    description: text('products:own.numberUse', 'Sizes and counts'),
  },
  date: {
    icon: Calendar,
    label: text('products:own.date', 'Date'),
    description: text('products:own.dateUse', 'A day'),
  },
  yes_no: {
    icon: ToggleLeft,
    label: text('products:own.yesNo', 'Yes or no'),
    description: text('products:own.yesNoUse', 'A tick'),
  },
  choice: {
    icon: CircleDot,
    label: text('products:own.choice', 'Choice'),
    description: text('products:own.choiceUse', 'One of a list'),
  },
  link: {
    icon: Link2,
    label: text('products:own.link', 'Link'),
    description: text('products:own.linkUse', 'A web address'),
  },
}

const isType = (type: unknown): type is OwnFieldType => typeof type === 'string' && type in ownFieldTypes

export const newOwnField = (type: OwnFieldType): OwnField => ({ id: crypto.randomUUID(), label: '', type })

/** The stored fields; one of an unknown type is read as text. */
export function ownFieldsOf(stored: Json): OwnField[] {
  if (!Array.isArray(stored)) return []
  return stored.flatMap((entry, index) => {
    const { id, label, type, value, options, isInternal } = jsonObject(entry ?? null)
    if (typeof label !== 'string' || label.trim() === '') return []
    return [
      {
        id: typeof id === 'string' ? id : String(index),
        label,
        type: isType(type) ? type : 'text',
        value: value === undefined || value === null || typeof value === 'object' ? null : value,
        ...(Array.isArray(options) && { options: options.filter((one) => typeof one === 'string') }),
        ...(isInternal === true && { isInternal }),
      },
    ]
  })
}
