import { useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { fillTemplate, withOtherColors } from '~/modules/brand/services/templateFields/fillTemplate'
import { buildPrintFillValues, buildPrintFormFields } from '~/modules/brand/services/templateFields/printForm'
import {
  chosenColors,
  chosenPages,
  type FieldValues,
  type TemplateField,
} from '~/modules/brand/services/templateFields/templateField'
import type { OpenedTemplate, ShopTemplate } from '~/packages/core/storefront/shop'
import { placeholdersOf } from '~/packages/core/templates/placeholdersOf'
import { translations } from '~/packages/core/translations'
import { jsonObject } from '~/packages/db/jsonObject'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { withMediaAddresses } from '~/shared/drawing/media/withMediaAddresses'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { hasRules } from '~/shared/drawing/permissions/designPermissions'
import { useFittedPages } from '~/shared/drawing/settling/useFittedPages'
import { contentOf, metadataOf } from '~/shared/drawing/stored/design'
import { openDrawings } from '~/shared/drawing/stored/openDrawings'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'
import { inReadyWords } from '~/shared/drawing/templates/templateContent'
import { offerFontFiles } from '~/shared/fonts/fontLoading'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { leftFields } from './leftFields'
import { templateQuery } from '~/modules/brand/shop/store/shopData'

async function opened(template: ShopTemplate, answer: OpenedTemplate) {
  const { pages, metadata, urls, colors, fonts } = answer
  // Customers see and order it in the typefaces of the brand.
  offerFontFiles(fonts)
  const pages_json = JSON.stringify({ pages, designMetadata: jsonObject(metadata) })
  const design = { id: template.id, name: template.name, workspace_id: '', updated_at: '', pages_json }
  const known = metadataOf(contentOf(design))
  const stored = await openDrawings(pagesOf(design), known)
  const said = answer.isReady && (await inReadyWords(template.name, stored, translations.language))
  const drawn = said ? said.pages : stored
  const placeholders = said ? { pages: placeholdersOf(drawn, false, known) } : answer.placeholders
  const addresses = Object.fromEntries(Object.entries(urls).map(([key, url]) => [key, resolveMediaSrc(url)]))
  // Where a template has rules, its colours are among what they keep.
  const kit = template.is_editable && !hasRules(known) ? { colors } : undefined
  return {
    pages: withMediaAddresses(drawn, addresses),
    metadata: known,
    fields: template.is_editable ? buildPrintFormFields(placeholders, kit, { pages: drawn, rules: known }) : [],
  }
}

const nothing: { pages: DesignPage[]; fields: TemplateField[] } = { pages: [], fields: [] }

/** A template as its customer fills it in: one drawing for the preview and the print file. */
export function usePrintForm(template: ShopTemplate, access: LinkAccess) {
  const found = useQuery(templateQuery(access, template.id))
  const design = useQuery({
    queryKey: ['shop-template', access, template.id, 'opened'],
    queryFn: () => opened(template, found.data!),
    enabled: found.data !== undefined,
    staleTime: Infinity,
  })
  const [values, setValues] = useState<FieldValues>({})
  const { pages = nothing.pages, fields = nothing.fields, metadata } = design.data ?? {}
  const fillValues = useMemo(() => buildPrintFillValues(fields, values, pages), [fields, values, pages])
  const colors = useMemo(() => chosenColors(fields, values), [fields, values])
  const written = useMemo(() => fillTemplate(pages, fillValues), [pages, fillValues])
  const fitted = useFittedPages(pages, written)
  const filled = useMemo(() => withOtherColors(fitted.pages, fields, colors), [fitted, fields, colors])
  const chosen = useMemo(() => chosenPages(pages.length, values), [pages, values])
  const left = useMemo(
    () => leftFields({ fields, values, pages: filled, chosen, tooLong: fitted.tooLong }),
    [fields, values, filled, chosen, fitted],
  )
  return {
    isReady: design.data !== undefined,
    error: found.error ?? design.error,
    readAgain: () => void (found.isError ? found.refetch() : design.refetch()),
    pages: filled,
    metadata,
    fields,
    values,
    change: (key: string, value: string | boolean | undefined) => setValues((before) => ({ ...before, [key]: value })),
    chosen,
    /** What its customer may have overlooked. */
    left,
    fillValues,
    colors,
  }
}
