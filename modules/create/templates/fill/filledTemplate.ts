import { type KnownSources, prepareAutoFill } from '~/modules/brand/services/templateFields/autoFill'
import { fillTemplate, withOtherColors } from '~/modules/brand/services/templateFields/fillTemplate'
import { withInlineTags } from '~/modules/brand/services/templateFields/inlineTags'
import {
  chosenColors,
  type FieldValues,
  fieldsFromTemplatePlaceholders,
  isFile,
  type TemplateField,
} from '~/modules/brand/services/templateFields/templateField'
import type { FillValues } from '~/shared/editor/placeholders/fillElement'
import { followingPatch } from '~/packages/core/brand/brandUses'
import { textOf } from '~/packages/core/markup/textOf'
import { placeholdersOf } from '~/packages/core/templates/placeholdersOf'
import type { Json } from '~/packages/db/database.types'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { hasRules } from '~/shared/drawing/permissions/designPermissions'
import type { TemplateContent } from '~/shared/drawing/templates/templateContent'

/** A template whose pages are read, with what it asks for and what is known of that. */
export type OpenedTemplate = ReturnType<typeof prepareAutoFill> & {
  id: string
  content: TemplateContent
  company: KnownSources['company']
}

export function openTemplate(
  content: TemplateContent,
  kit: { colors: Json } | undefined,
  sources: KnownSources,
): OpenedTemplate {
  const { id, pages, designMetadata } = content
  // Where a template has rules, its colours are among what they keep.
  const colors = hasRules(designMetadata) ? undefined : kit
  const asked = fieldsFromTemplatePlaceholders({ pages: placeholdersOf(pages, true, designMetadata) }, colors)
  const { company } = sources
  return {
    id,
    content,
    company,
    ...prepareAutoFill({ rawPlaceholders: withInlineTags(asked, pages), content, ...sources }),
  }
}

export type Filling = {
  values: FieldValues
  /** Under which key the form holds the value of a template's field. */
  keyFor: (templateId: string, key: string) => string | undefined
  mediaAt: FillValues['mediaAt']
}

const typedInto =
  ({ id }: OpenedTemplate, { values, keyFor }: Filling) =>
  ({ key }: TemplateField) =>
    values[keyFor(id, key) ?? '']

/** The pictures that are put into a template, by their address or their key. */
export function picturesIn(template: OpenedTemplate, filling: Filling): string[] {
  const typedIn = typedInto(template, filling)
  return template.asked.filter(isFile).flatMap((field) => {
    const value = typedIn(field) ?? template.known[field.key]
    return typeof value === 'string' && value ? value : []
  })
}

/** Texts that follow the company say what that says of itself. */
function withCompany(page: DesignPage, company: KnownSources['company']): DesignPage {
  const elements = page.elements.map((element) => {
    const { companyField, companyEntityId } = element
    const words = companyField && company?.get(companyEntityId ? `${companyEntityId}:${companyField}` : companyField)
    const patch = words ? followingPatch(element, words, (markup) => textOf(markup)) : undefined
    return patch ? { ...element, ...patch } : element
  })
  return { ...page, elements }
}

/** The pages with all that is known and typed, and how they were before that. */
export function fillIn(template: OpenedTemplate, filling: Filling, wanted: DesignPage[]) {
  const { fields, computeAutoFill } = template
  const typedIn = typedInto(template, filling)
  const colors = chosenColors(fields, Object.fromEntries(fields.map((field) => [field.key, typedIn(field)])))
  const before = withOtherColors(wanted, fields, colors)
  const filled = fillTemplate(before, computeAutoFill(typedIn), filling.mediaAt)
  return { before, after: filled.map((page) => withCompany(page, template.company)) }
}

/** A page with its words, and how it was before them. */
export type FilledIn = { before: DesignPage; page: DesignPage }

const known = new WeakMap<OpenedTemplate, Map<number, { said: string; filled: FilledIn | undefined }>>()

/** One page as it is shown: the very same as long as nothing is typed that its template asks for. */
export function filledPage(template: OpenedTemplate, filling: Filling, place: number): FilledIn | undefined {
  const typed = template.asked.map(typedInto(template, filling))
  const pictures = picturesIn(template, filling).map((value) => filling.mediaAt?.(value)?.url)
  const said = JSON.stringify([typed, pictures])
  const pages = known.get(template) ?? new Map<number, { said: string; filled: FilledIn | undefined }>()
  known.set(template, pages)
  const last = pages.get(place)
  if (last?.said === said) return last.filled
  const {
    before: [before],
    after: [page],
  } = fillIn(template, filling, template.content.pages.slice(place, place + 1))
  const filled = before && page && { before, page }
  pages.set(place, { said, filled })
  return filled
}
