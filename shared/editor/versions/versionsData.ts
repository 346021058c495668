import { infiniteQueryOptions } from '@tanstack/react-query'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { type Design, type DesignContent, type DesignMetadata, metadataOf } from '~/shared/drawing/stored/design'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'
import { openDrawings } from '~/shared/drawing/stored/openDrawings'
import { contentBucketOf } from '~/packages/core/documents/contentBucket'
import { backendClient } from '~/packages/db/backendClient'
import { type JsonObject, jsonObject } from '~/packages/db/jsonObject'
import { requireChanged } from '~/shared/records/requireChanged'
import type { DesignVersion } from './versions'

const pageSize = 200
const columns = 'version_number, project_type, content_storage_key, thumbnail_url, created_by, created_at, settings'

export function versionsQuery(designId: string) {
  return infiniteQueryOptions({
    queryKey: ['design-versions', designId],
    queryFn: async ({ pageParam: before, signal }): Promise<DesignVersion[]> => {
      const { data } = await backendClient
        .from('design_versions')
        .select(columns)
        .eq('design_id', designId)
        .not('content_storage_key', 'is', null)
        .lt('version_number', before)
        .order('version_number', { ascending: false })
        .limit(pageSize)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    initialPageParam: 2 ** 31 - 1,
    getNextPageParam: (rows) => (rows.length === pageSize ? rows.at(-1)?.version_number : undefined),
    // Each save adds one.
    staleTime: 0,
  })
}

/** One version by its number; null where it was tidied away. */
export async function findVersion(design_id: string, version_number: number): Promise<DesignVersion | null> {
  const { data } = await backendClient
    .from('design_versions')
    .select(columns)
    .match({ design_id, version_number })
    .maybeSingle()
    .throwOnError()
  return data
}

/** Keeps a version from being tidied away, with what is said of it, such as a name that somebody gave. */
export async function noteVersion(design_id: string, version_number: number, said: JsonObject = {}): Promise<void> {
  const known = await findVersion(design_id, version_number)
  const { data } = await backendClient
    .from('design_versions')
    .update({ settings: { ...jsonObject(known?.settings), ...said, isKept: true } })
    .match({ design_id, version_number })
    .select('id')
    .throwOnError()
  requireChanged(data)
}

/** The same for the work from before an earlier version came back, which comes back in any case. */
export const keepVersion = (design_id: string, version_number: number): Promise<void> =>
  noteVersion(design_id, version_number).catch((error: unknown) =>
    console.warn('The version could not be marked:', error),
  )

/** What a version holds, in the form in which its editor stored it. */
export async function readVersion<Content>({ project_type, content_storage_key }: DesignVersion): Promise<Content> {
  const { data, error } = await backendClient.storage
    .from(contentBucketOf(project_type))
    .download(content_storage_key ?? '')
  if (error) throw error
  return JSON.parse(await data.text())
}

export type FormerDesign = { pages: DesignPage[]; metadata: DesignMetadata }

/** A version of a design: its pages, ready to be shown, and what was known beside them. */
export async function readFormerDesign(design: Design, version: DesignVersion): Promise<FormerDesign> {
  const content = await readVersion<DesignContent>(version)
  const metadata = metadataOf(content)
  const pages = await openDrawings(pagesOf({ ...design, content }), metadata)
  return { pages: await withFreshMedia(pages, design.id), metadata }
}

export const readVersionPages = async (design: Design, version: DesignVersion): Promise<DesignPage[]> =>
  (await readFormerDesign(design, version)).pages
