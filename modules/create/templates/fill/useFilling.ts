import { useQueries, type UseQueryResult } from '@tanstack/react-query'
import { useMemo } from 'react'
import { combineFields } from '~/modules/brand/services/templateFields/combineFields'
import { freeInputKey } from '~/modules/brand/services/templateFields/hubPlaceholders'
import { defaultLooksLikePlaceholder } from '~/modules/brand/services/templateFields/listingValues'
import { isFile, type TemplateField } from '~/modules/brand/services/templateFields/templateField'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { defaultKitOf } from '~/shared/brand/brandKits'
import { useBrandKits } from '~/shared/brand/useBrandKits'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { TemplateContent } from '~/shared/drawing/templates/templateContent'
import { type FillDraft, pagesToFillQuery, type TemplateSummary } from './fillData'
import { type Filling, type OpenedTemplate, openTemplate } from './filledTemplate'
import { useKnownSources } from '~/modules/brand/services/templateFields/form/useKnownSources'

export type Wanted = {
  /** What is known of the person and the brand stands there already. */
  isAuto: boolean
  /** In which the texts of the templates are wanted. */
  language: string
}

/** The templates as they come. What was read is the same list until one of them is read anew. */
const readTogether = (contents: UseQueryResult<TemplateContent | null>[]) => ({
  read: contents.map(({ data }) => data),
  isSettled: contents.map(({ isPending }) => !isPending),
  isPending: contents.some(({ isPending, isPaused }) => isPending && !isPaused),
  readAgain: () => void Promise.all(contents.filter(({ isError }) => isError).map((query) => query.refetch())),
})

/** The chosen templates with all that they ask for, what of that is known, and what the person typed. */
export function useFilling(summaries: TemplateSummary[], draft: FillDraft, { isAuto, language }: Wanted) {
  const { sources, isPending, hasNoListing, listingTerms } = useKnownSources(isAuto)
  const kits = useBrandKits()
  const { read, ...reading } = useQueries({
    queries: summaries.map(({ id }) => pagesToFillQuery(id, language)),
    combine: readTogether,
  })
  const kit = defaultKitOf(kits.data ?? [])
  const templates = useMemo(
    () =>
      read.flatMap((content): OpenedTemplate[] => (content?.pages.length ? [openTemplate(content, kit, sources)] : [])),
    [read, kit, sources],
  )
  const { fields, keyFor } = useMemo(() => combineFields(templates, sources.hubMaps), [templates, sources])
  const known = useMemo(() => {
    const found: { [key: string]: string | undefined } = {}
    for (const { id, known: own } of templates)
      for (const [key, value] of Object.entries(own)) {
        const place = keyFor(id, key)
        if (place !== undefined) found[place] ??= value
      }
    return found
  }, [templates, keyFor])

  const { values } = draft
  const valueOf = (field: TemplateField): string => {
    const value = values[field.key] ?? known[field.key] ?? field.defaultValue
    return typeof value === 'string' ? value : ''
  }
  const keys = fields.filter(isFile).flatMap((field) => {
    const value = valueOf(field)
    return value && !resolveMediaSrc(value) ? value : []
  })
  const { urls } = useBatchSignedUrls(keys)
  const filling = useMemo(
    (): Filling => ({
      values,
      keyFor,
      mediaAt: (value) => (resolveMediaSrc(value) ? { url: value } : { url: urls[value] ?? '', storageKey: value }),
    }),
    [values, keyFor, urls],
  )
  /** What stands there in the template only names what belongs in its place. */
  const isNeeded = (field: TemplateField): boolean => {
    if (field.permissions?.editable === false) return false
    return isFile(field) ? !field.defaultValue : field.type === 'text' && defaultLooksLikePlaceholder(field)
  }
  return {
    isPending: isPending || kits.isLoading || reading.isPending,
    hasNoListing,
    listingTerms,
    /** Templates whose pages could not be read. */
    unread: summaries.filter((_summary, place) => reading.isSettled[place] && !read[place]?.pages.length),
    readAgain: reading.readAgain,
    templates,
    fields,
    known,
    filling,
    valueOf,
    isNeeded,
    /** Nobody has said yet what stands there. */
    isOpen: (field: TemplateField) => isNeeded(field) && !values[field.key] && !known[field.key],
    srcOf: (field: TemplateField) => {
      const value = valueOf(field)
      return resolveMediaSrc(value) || urls[value] || ''
    },
    /** The field of the workspace under which the next template finds what is typed there. */
    keptAs: (field: TemplateField): string | undefined => {
      const key = freeInputKey(field, sources.hubMaps)
      return key?.startsWith('hub:') ? key.slice(4) : undefined
    },
  }
}

export type UsedFilling = ReturnType<typeof useFilling>
