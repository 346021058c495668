import { computeAutoFill, fieldsToFill, type KnownSources } from '~/modules/brand/services/templateFields/autoFill'
import { fillTemplate, withOtherColors } from '~/modules/brand/services/templateFields/fillTemplate'
import { withInlineTags } from '~/modules/brand/services/templateFields/inlineTags'
import {
  chosenColors,
  type FieldValues,
  fieldsFromTemplatePlaceholders,
  type TemplateField,
} from '~/modules/brand/services/templateFields/templateField'
import type { FillValues } from '~/modules/create/services/placeholders/fillElement'
import { fitChangedTexts } from '~/modules/create/services/placeholders/heightOfFilled'
import { placeholdersOf } from '~/packages/core/templates/placeholdersOf'
import type { Json } from '~/packages/db/database.types'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { hasRules } from '~/shared/drawing/permissions/designPermissions'
import type { TemplateContent } from '~/shared/drawing/templates/templateContent'

/** A template whose pages are read, with what it asks for. */
export type OpenedTemplate = {
  id: string
  content: TemplateContent
  rawPlaceholders: TemplateField[]
  fields: TemplateField[]
}

export function openTemplate(
  content: TemplateContent,
  kit: { colors: Json } | undefined,
  { hubMaps }: Pick<KnownSources, 'hubMaps'>,
): OpenedTemplate {
  const { id, pages, designMetadata } = content
  // Where a template has rules, its colours are among what they keep.
  const colors = hasRules(designMetadata) ? undefined : kit
  const asked = fieldsFromTemplatePlaceholders({ pages: placeholdersOf(pages, true) }, colors)
  const rawPlaceholders = withInlineTags(asked, pages)
  return { id, content, rawPlaceholders, fields: fieldsToFill({ rawPlaceholders, content }, hubMaps) }
}

export type Filling = {
  values: FieldValues
  /** Under which key the form holds the value of a template's field. */
  keyFor: (templateId: string, key: string) => string | undefined
  sources: KnownSources
  mediaAt: FillValues['mediaAt']
}

/** The pages of a template as they are shown and made. `only` is the place of the one that is looked at. */
export function filledPages(template: OpenedTemplate, filling: Filling, only?: number): DesignPage[] {
  const { id, content, rawPlaceholders, fields } = template
  const typedIn = ({ key }: TemplateField) => filling.values[filling.keyFor(id, key) ?? '']
  const filled = computeAutoFill({ rawPlaceholders, content, ...filling.sources, getUserTyped: typedIn })
  const colors = chosenColors(fields, Object.fromEntries(fields.map((field) => [field.key, typedIn(field)])))
  const wanted = only === undefined ? content.pages : content.pages.slice(only, only + 1)
  const pages = withOtherColors(wanted, fields, colors)
  return fitChangedTexts(pages, fillTemplate(pages, filled, filling.mediaAt))
}
