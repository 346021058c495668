import type { Sql } from '~/backend/server/database/database'
import {
  fontsOf,
  zonesOf,
  type PortalFont,
  type PortalHead,
  type PortalKit,
  type PortalZone,
} from '~/packages/core/portals/portal'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

export type StoredPortal = PortalHead & {
  workspace_id: string
  brand_kit_id: string | null
  status: string
  updated_at: string
}

const facesOf = `
  select f.family_name as family, jsonb_agg(jsonb_build_object('weight', v.weight, 'style', v.style, 'url', v.file_url)) as variants
  from font_families f join font_variants v on v.family_id = f.id and v.is_archived is not true
  where f.workspace_id = $1 and f.is_archived is not true and lower(f.family_name) = any ($2) and v.file_url <> '' group by 1`

/** What a portal has its looks from: the kit that was chosen. Without one it has none. */
export async function readKit(
  sql: Sql,
  portal: Pick<StoredPortal, 'workspace_id' | 'brand_kit_id' | 'settings'>,
): Promise<PortalKit & { id: string | null }> {
  const [kit] = await sql.query<{ id: string; colors: Json; fonts: Json }>(
    'select id, colors, fonts from brand_kits where workspace_id = $1 and id = $2',
    [portal.workspace_id, portal.brand_kit_id],
  )
  const { headlineFont, bodyFont } = fontsOf(portal.settings)
  const ofKit = Array.isArray(kit?.fonts) ? kit.fonts.map((font) => jsonText(jsonObject(font).family)) : []
  const families = [headlineFont?.family, bodyFont?.family, ...ofKit].flatMap((name) => name?.toLowerCase() || [])
  const faces = await sql.query<Omit<PortalFont, 'source'>>(facesOf, [portal.workspace_id, families])
  return {
    id: kit?.id ?? null,
    colors: kit?.colors ?? [],
    fonts: kit?.fonts ?? [],
    faces: faces.map((face) => ({ ...face, source: 'uploaded' })),
  }
}

export type Draft = { portal: StoredPortal; zones: PortalZone[]; kit: PortalKit & { id: string | null } }

/** A portal as it is being written, for those who may see it. */
export async function readDraft(sql: Sql, id: string): Promise<Draft | undefined> {
  const [found] = await sql.query<StoredPortal & { zones: Json }>(
    `select id, workspace_id, name, slug, logo_url, logo_url_dark, favicon_url, settings, brand_kit_id, status,
       updated_at::text, read_portal_zones(id) as zones from portals where id = $1`,
    [id],
  )
  if (!found) return undefined
  const { zones, ...portal } = found
  return { portal, zones: zonesOf(zones), kit: await readKit(sql, portal) }
}

export const blocksIn = (zones: PortalZone[]) =>
  zones.flatMap(({ sections }) => sections.flatMap(({ blocks }) => blocks))
