import { plainLetters } from '~/packages/core/languages/plainLetters'
import { text, type Text } from '~/packages/core/text'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import type { UploadPolicy } from './uploadPolicy'

export type FormFieldType =
  | 'text'
  | 'textarea'
  | 'email'
  | 'phone'
  | 'number'
  | 'date'
  | 'select'
  | 'multiselect'
  | 'checkbox'
  | 'file'
  | 'hidden'

export type ContactFormField = {
  id: string
  /** The name under which the value is sent. The address of the page can bring a first value under it. */
  key: string
  type: FormFieldType
  label: string
  required: boolean
  width: 'full' | 'half'
  placeholder: string
  help: string
  defaultValue: string
  /** What can be chosen. */
  options: string[]
  validation: { min?: number; max?: number }
  hiddenValue: string
  fileConfig?: Partial<UploadPolicy>
}

export type FormSettings = {
  showLabels: boolean
  requiredIndicator: string
  labelPosition: 'top' | 'start'
  submitLabel: string
  /** Addresses at these domains are not taken; "*.example.com" stands for all below it, too. */
  refusedDomains: string[]
  businessOnly: boolean
}

/** What visitors see of a form. */
export type FormContent = {
  name: string
  description: string
  fields: ContactFormField[]
  settings: FormSettings
  styling: FormStyling
  success_message: string
  redirect_url: string
}

/** Lengths, colours and choices, each as style sheets write them. What is not set follows the page. */
export type FormStyling = { [name: string]: string }

export const fieldTypes: Record<FormFieldType, Text> = {
  text: text('forms:types.text', 'Text'),
  textarea: text('forms:types.textarea', 'Long text'),
  email: text('forms:types.email', 'Email'),
  phone: text('forms:types.phone', 'Phone'),
  number: text('forms:types.number', 'Number'),
  date: text('forms:types.date', 'Date'),
  select: text('forms:types.select', 'Choice'),
  checkbox: text('forms:types.checkbox', 'Checkbox'),
  file: text('forms:types.file', 'File'),
  hidden: text('forms:types.hidden', 'Hidden'),
  multiselect: text('forms:types.multiselect', 'Several choices'),
}

const isType = (type: unknown): type is FormFieldType => typeof type === 'string' && type in fieldTypes
const word = (value: unknown, otherwise = '') => (typeof value === 'string' ? value : otherwise)
const words = (value: unknown) => (Array.isArray(value) ? value.filter((one) => typeof one === 'string') : [])
const amount = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : undefined)

/** Fields as they are stored, with what an older form does not say. */
export function normalizeFields(stored: Json | undefined): ContactFormField[] {
  if (!Array.isArray(stored)) return []
  return stored.map((value, index) => {
    const field = jsonObject(value)
    const { min, max } = jsonObject(field.validation ?? null)
    const id = word(field.id) || `field_${index}`
    const type = isType(field.type) ? field.type : 'text'
    return {
      id,
      key: word(field.key) || id,
      type,
      label: word(field.label),
      required: field.required === true,
      width: field.width === 'half' ? 'half' : 'full',
      placeholder: word(field.placeholder),
      help: word(field.help),
      defaultValue: word(field.defaultValue),
      options: words(field.options),
      validation: { min: amount(min), max: amount(max) },
      hiddenValue: word(field.hiddenValue),
      ...(type === 'file' && { fileConfig: jsonObject(field.fileConfig ?? null) }),
    }
  })
}

export function normalizeSettings(stored: Json | undefined): FormSettings {
  const settings = jsonObject(stored ?? null)
  return {
    showLabels: settings.showLabels !== false,
    requiredIndicator: word(settings.requiredIndicator, '*'),
    labelPosition: settings.labelPosition === 'start' ? 'start' : 'top',
    submitLabel: word(settings.submitLabel),
    refusedDomains: words(settings.refusedDomains),
    businessOnly: settings.businessOnly === true,
  }
}

export const normalizeStyling = (stored: Json | undefined): FormStyling =>
  Object.fromEntries(
    Object.entries(jsonObject(stored ?? null)).flatMap(([name, value]) =>
      typeof value === 'string' && value.trim() ? [[name, value]] : [],
    ),
  )

/** Several choices are sent as one text, a line each. */
export const choicesOf = (value: unknown): string[] =>
  typeof value === 'string' ? value.split('\n').filter(Boolean) : []

/** A key for a label that no other field has: "Your name" is `your_name`. */
export function uniqueKey(label: string, taken: string[]): string {
  const base =
    plainLetters(label)
      .replaceAll(/[^a-z0-9]+/g, '_')
      .replaceAll(/^_|_$/g, '') || 'field'
  let key = base
  for (let number = 2; taken.includes(key); number++) key = `${base}_${number}`
  return key
}
