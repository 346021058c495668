/*
 * Translates a request type between its stored shape and what the form edits. Drafts hold hours as
 * a number with a unit and options as one comma-separated line; the way back makes hours and a
 * list of them again.
 */
import { typedList } from '~/packages/core/languages/typedList'
import type { RequestField } from './RequestFormFields'
import type { RequestType } from './requestsData'

/** Hours as people say them: two days, not 48 hours. */
export type Span = { value: number | null; unit: 'hours' | 'days' }

/** Of a working day only eight hours count. */
const dayOf = (isBusiness: boolean) => (isBusiness ? 8 : 24)

/**
 * Whole days become days, the rest stays hours: 48 working hours are 6 days, but 12 leave a
 * remainder of 4 and stay 12 hours. Null and 0 stay hours as well.
 */
export const spanOf = (hours: number | null, isBusiness: boolean): Span =>
  hours && hours % dayOf(isBusiness) === 0
    ? { value: hours / dayOf(isBusiness), unit: 'days' }
    : { value: hours, unit: 'hours' }

/**
 * Needs the same isBusiness as the span was made with, or 6 days would turn from 48 into 144
 * hours.
 */
export const hoursOf = ({ value, unit }: Span, isBusiness: boolean): number | null =>
  value === null ? null : value * (unit === 'days' ? dayOf(isBusiness) : 1)

export type FieldDraft = {
  id: string
  name?: string
  label: string
  type: string
  isRequired: boolean
  options: string
}

export const fieldDraft = (field?: RequestField): FieldDraft => ({
  id: crypto.randomUUID(),
  name: field?.field_name,
  label: field?.field_label ?? '',
  type: field?.field_type ?? 'text',
  isRequired: field?.is_required ?? false,
  options: Array.isArray(field?.options_json)
    ? field.options_json.filter((option) => typeof option === 'string').join(', ')
    : '',
})

/** The fields as they are stored. A name stays what it was, or what people wrote would lose its place; no two are the same. */
export function storedFields(fields: FieldDraft[]): RequestField[] {
  // A field without a label is dropped, and its name is free again.
  const named = fields.filter(({ label }) => label.trim())
  // Collects the kept names before any new one is made, so a new field cannot take the name of an
  // older one further down.
  const taken = new Set(named.map(({ name }) => name))
  const newName = (label: string) => {
    const usual = label.trim().toLowerCase().replace(/\s+/g, '_')
    let name = usual
    for (let number = 2; taken.has(name); number++) name = `${usual}_${number}`
    taken.add(name)
    return name
  }
  return named.map(({ name, label, type, isRequired, options }) => ({
    field_name: name ?? newName(label),
    field_label: label.trim(),
    field_type: type,
    is_required: isRequired,
    options_json: options.trim() ? typedList(options) : null,
  }))
}

/**
 * Hours that are null in an existing type stay null; the 24 and 120 are for a new type alone.
 */
export const typeDraft = (type?: RequestType) => ({
  id: type?.id ?? crypto.randomUUID(),
  name: type?.name ?? '',
  description: type?.description ?? '',
  priority: type?.default_priority ?? 'medium',
  response: spanOf(type ? type.sla_response_hours : 24, type?.business_hours_only ?? false),
  resolution: spanOf(type ? type.sla_resolution_hours : 120, type?.business_hours_only ?? false),
  requiresApproval: type?.requires_approval ?? false,
  businessHours: type?.business_hours_only ?? false,
  isActive: type?.is_active ?? true,
  fields: (type?.fields ?? []).map(fieldDraft),
})
