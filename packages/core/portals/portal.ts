import type { Json } from '~/packages/db/database.types'
import type { WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

/** What a block can name. Folders and collections stand for all that lies in them. */
export const referenceKinds = [
  'file',
  'folder',
  'collection',
  'brand',
  'brand_folder',
  'template',
  'template_collection',
  'product',
] as const
export type ReferenceKind = (typeof referenceKinds)[number]
export type PortalReference = { kind: ReferenceKind; id: string }

export type PortalBlock = {
  id: string
  block_type: string
  /** `heading`, `text` and `items`, and what a type has of its own. */
  content: { [key: string]: Json | undefined }
  display_options: { [key: string]: Json | undefined }
}
export type PortalSection = { id: string; title: string; blocks: PortalBlock[] }
export type PortalZone = { id: string; zone_type: string; sections: PortalSection[] }

export type PortalFont = {
  family: string
  /** "google" for one that was found by its name. */
  source: string
  variants?: { weight?: number | null; style?: string | null; url: string }[]
}

/** What a portal has its looks from: the kit that was chosen for it, else that of the workspace. */
export type PortalKit = {
  colors: Json
  fonts: Json
  /** The files of uploaded typefaces that it names. */
  faces: PortalFont[]
}

export type PortalHead = {
  id: string
  name: string
  slug: string | null
  logo_url: string | null
  logo_url_dark: string | null
  favicon_url: string | null
  /** Its typefaces, where some were chosen. */
  settings: Json
}

export type PortalPage = {
  portal: PortalHead
  workspace: WorkspaceSigns & { name: string; color: string | null }
  kit: PortalKit
  zones: PortalZone[]
  shown: ShownBlocks
}

/** Something that a portal shows. */
export type PortalThing = {
  kind: Exclude<ReferenceKind, 'folder' | 'brand_folder'>
  id: string
  name: string
  description?: string | null
  /** Of a file: "image", "document" …; of a brand file its class. */
  type?: string | null
  mime_type?: string | null
  size?: number | null
  /** A small one. */
  picture?: string | null
  /** Of a palette. */
  colors?: Json
  price?: number | null
  currency?: string | null
  /** How much lies in a collection. */
  count?: number
  width?: number
  height?: number
}

/** The first things of a block, and how many there are. */
export type ShownBlock = { things: PortalThing[]; total: number }
export type ShownBlocks = { [blockId: string]: ShownBlock | undefined }

/** So many things of a block come at once. */
export const portalPageSize = 48

const isReference = (value: Json): boolean => {
  const { kind, id } = jsonObject(value)
  return typeof id === 'string' && referenceKinds.some((one) => one === kind)
}

/** What a block names, in its order. */
export const referencesOf = ({ content }: Pick<PortalBlock, 'content'>): PortalReference[] =>
  Array.isArray(content.items) ? (content.items.filter(isReference) as PortalReference[]) : []

const listed = (value: Json | undefined) => (Array.isArray(value) ? value.map(jsonObject) : [])

/** The zones of a portal as the database answers them. */
export const zonesOf = (stored: Json | undefined): PortalZone[] =>
  listed(stored).map((zone) => ({
    id: jsonText(zone.id),
    zone_type: jsonText(zone.zone_type),
    sections: listed(zone.sections).map((section) => ({
      id: jsonText(section.id),
      title: jsonText(section.title),
      blocks: listed(section.blocks).map((block) => ({
        id: jsonText(block.id),
        block_type: jsonText(block.block_type),
        content: jsonObject(block.content),
        display_options: jsonObject(block.display_options),
      })),
    })),
  }))

function fontOf(stored: Json | undefined): PortalFont | undefined {
  const { family, source, variants } = jsonObject(stored)
  if (typeof family !== 'string' || !family) return undefined
  const faces = listed(variants).flatMap(({ weight, style, url }) =>
    typeof url === 'string'
      ? [{ url, weight: typeof weight === 'number' ? weight : null, style: jsonText(style) || null }]
      : [],
  )
  return { family, source: jsonText(source) || 'google', ...(faces.length > 0 && { variants: faces }) }
}

/** The typefaces that were chosen for a portal; without them it has those of its kit. */
export function fontsOf(settings: Json | undefined): { headlineFont?: PortalFont; bodyFont?: PortalFont } {
  const { headline_font, body_font } = jsonObject(settings)
  return { headlineFont: fontOf(headline_font), bodyFont: fontOf(body_font) }
}
