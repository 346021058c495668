/** A fact that a trigger hands over; in texts it is `{{key}}`. */
export type ContextField = {
  key: string
  label: string
  /** "text", "number", "boolean", "date" or "array". */
  type: string
  options?: { value: string; label: string }[]
  /** Its values are chosen by name and kept by id, which the record gives as `<key>_id`. */
  value_source?: 'members' | 'projects' | 'columns'
  /** The field that names the currency of this amount. */
  currency?: string
}

/** What somebody is told of a record about which they decide: its name, and some of its fields. Their labels, and values that are ours,
 *  are words of the catalogue. */
export type ToldRecord = {
  name: string
  facts: { label: string; value: string; currency?: string; isOurs?: boolean }[]
}

export type ContextSchema = { entity: { label: string; fields: ContextField[] } }

/** What is set for an action. */
export type ParamField = {
  key: string
  label: string
  type: 'text' | 'long_text' | 'number' | 'choice' | 'project' | 'column' | 'people'
  required?: boolean
  help?: string
  options?: { value: string; label: string }[]
}

export type ParamsSchema = { fields?: ParamField[] }

export type CatalogueItem = {
  item_key: string
  display_name: string
  description: string | null
  icon: string | null
  /** The record of a trigger, or the one that an action needs from it. */
  entity_type: string | null
  params_schema: ParamsSchema
  context_schema: ContextSchema | null
  is_system: boolean
}

export type CatalogueGroup = { app_key: string; display_name: string; icon: string | null; items: CatalogueItem[] }

/** The trigger that comes by the clock. */
export const scheduledTrigger = 'scheduling.scheduled'
/** What triggers guard that hold an act until somebody has said yes. */
export const guardedEntity = 'guard'
/** The only thing that can follow them. */
export const guardAction = 'ask_approval'
