import { dedupeFields } from './fieldLists'
import { type HubPlaceholderMaps, hubIdOf } from './hubPlaceholders'
import type { FieldPermissions, TemplateField } from './templateField'

type Template = { id: string; fields: TemplateField[] }

const placeOf = (templateId: string, key: string) => `${templateId} ${key}`
const keyIn = (place: string) => place.slice(place.indexOf(' ') + 1)

/** What is open in one of the templates can be typed; the shortest place says how much. */
function permissionsTogether(fields: TemplateField[]): FieldPermissions | undefined {
  const open = fields.flatMap(({ permissions }) => (permissions?.editable ? [permissions] : []))
  const [first] = open
  if (!first) return fields[0]?.permissions
  const limits = open.flatMap(({ maxLength }) => maxLength ?? [])
  return { ...first, ...(limits.length > 0 && { maxLength: Math.min(...limits) }) }
}

/** Asks for what several templates want only once. Which pages there are is each one's own. */
export function combineFields(templates: Template[], maps: HubPlaceholderMaps) {
  const byPlace = new Map<string, TemplateField>()
  const all = templates.flatMap(({ id, fields }) =>
    fields.flatMap((field) => {
      if (field.type === 'toggle') return []
      const place = placeOf(id, field.key)
      byPlace.set(place, field)
      return [{ ...field, key: place, elementIds: [place] }]
    }),
  )
  const keyOf = (field: TemplateField) => {
    const key = keyIn(field.key)
    const hub = hubIdOf(field, maps)
    return key.startsWith('brand_') ? key : hub && `${field.type} ${hub}`
  }
  const keys = new Map<string, string>()
  const fields = dedupeFields(all, { foldSpecialValuePaths: true, keyOf }).map((field): TemplateField => {
    for (const place of field.elementIds) keys.set(place, field.key)
    const own = field.elementIds.flatMap((place) => byPlace.get(place) ?? [])
    return {
      ...field,
      permissions: permissionsTogether(own),
      templateCount: new Set(field.elementIds.map((place) => place.slice(0, place.indexOf(' ')))).size,
    }
  })
  return {
    fields,
    /** Under which key the form holds the value of a template's own field. */
    keyFor: (templateId: string, key: string): string | undefined => keys.get(placeOf(templateId, key)),
  }
}
