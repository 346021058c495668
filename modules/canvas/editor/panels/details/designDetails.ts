import type { DesignMetadata } from '~/shared/drawing/stored/design'
import { isFields } from '~/shared/drawing/permissions/replacementSource'

export type DetailField = { name: string; value: string }
/** What the team notes down about a design or an element. Visitors never receive it. */
export type Details = { notes?: string; fields?: DetailField[] }

type AllDetails = Details & { elements?: Record<string, Details | undefined> }

const allOf = ({ details }: DesignMetadata): AllDetails => (isFields(details) ? (details as AllDetails) : {})

/** Of the design itself, or of an element by its id. */
export function detailsOf(metadata: DesignMetadata, elementId?: string): Details {
  const all = allOf(metadata)
  const { notes, fields } = (elementId ? all.elements?.[elementId] : all) ?? {}
  return { notes, fields }
}

/** With other details for the design itself, or for these elements; all else stays. */
export function withDetails(metadata: DesignMetadata, change: Details, elementIds: string[] = []): DesignMetadata {
  const all = allOf(metadata)
  if (!elementIds.length) return { ...metadata, details: { ...all, ...change } }
  const changed = elementIds.map((id) => [id, { ...all.elements?.[id], ...change }])
  return { ...metadata, details: { ...all, elements: { ...all.elements, ...Object.fromEntries(changed) } } }
}
