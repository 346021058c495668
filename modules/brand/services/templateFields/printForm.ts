import type { TemplatePlaceholders } from '~/packages/core/storefront/shop'
import type { Json } from '~/packages/db/database.types'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { DesignRules } from '~/shared/drawing/permissions/designPermissions'
import { allowedFields } from './allowedFields'
import { colorsInUse } from './colorsInUse'
import { dedupeFields } from './fieldLists'
import { buildFillValues } from './fillValues'
import { withInlineTags } from './inlineTags'
import { splitLegacyPlaceholders } from './olderPlaceholders'
import {
  type FieldValues,
  fieldsFromTemplatePlaceholders,
  type TemplateField,
  type TemplateFillValues,
} from './templateField'

type Opened = { pages?: DesignPage[]; rules?: DesignRules }

/** What customers of a shop fill in before a template is printed. They get nothing of a profile or of the brand's files. */
export function buildPrintFormFields(
  placeholders: TemplatePlaceholders,
  kit?: { colors: Json },
  { pages = [], rules = {} }: Opened = {},
): TemplateField[] {
  const asked = fieldsFromTemplatePlaceholders(placeholders, kit)
  const places = withInlineTags(pages.length > 0 ? colorsInUse(asked, pages) : asked, pages)
  return dedupeFields(allowedFields(splitLegacyPlaceholders(places, pages, new Map()), pages, rules))
}

/** The values that differ from what the template says, each by where it goes. */
export const buildPrintFillValues = (
  fields: TemplateField[],
  values: FieldValues,
  pages: DesignPage[] = [],
): TemplateFillValues => buildFillValues(fields, values, pages, ({ _serverField }) => _serverField)
