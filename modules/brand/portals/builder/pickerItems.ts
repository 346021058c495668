/*
 * Fetches what can be chosen for a block and brings it all into one shape, whichever list it comes
 * from. The table at the end picks the function for a list, and every function takes the same
 * place, though it reads only the parts that mean something to it. Files and brand files are kept
 * in folders, so there a place counts as well as words; the other lists are flat and pass over
 * `folderId`. Failed queries throw instead of giving an empty list.
 */
import { findProducts } from '~/shared/products/findProducts'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { storedFile } from '~/modules/files/services/libraryFile'
import { callFunction } from '~/packages/db/callFunction'
import type { PortalReference } from '~/packages/core/portals/portal'
import { readyWords } from '~/packages/core/templates/readyWords'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { literal } from '~/shared/records/filters'
import { holdsWords } from '~/shared/ui/optionSearch'
import type { PickerSource } from './blockKinds'

/**
 * `reference` is what a block stores; the rest only helps to recognize the thing in the picker.
 */
export type PickerItem = {
  reference: PortalReference
  name: string
  /** A small private picture, or an address that everybody may open. */
  thumbKey?: string
  picture?: string | null
  /**
   * Loose JSON from the brand file, filled only for its color classes.
   */
  colors?: Json
  note?: string | null
  /** It can be looked into. */
  isFolder?: boolean
}

export type PickerPlace = {
  workspaceId: string
  /**
   * Null stands for the top level, not for all folders.
   */
  folderId: string | null
  search: string
  fileType?: string
  signal: AbortSignal
}

/**
 * Upper limit for one query, not for the whole answer: files can bring up to 120 folders and 120
 * files.
 */
const most = 120

async function filesIn({ workspaceId, folderId, search, fileType, signal }: PickerPlace): Promise<PickerItem[]> {
  let folders = backendClient.from('folders').select('id, name').eq('workspace_id', workspaceId).is('deleted_at', null)
  // Personal folders are not offered for a portal.
  folders = folders.eq('is_personal', false)
  // Words are looked for in folders at any depth, as the parent is not asked for. Without words,
  // only the direct children of the place are listed.
  if (search) folders = folders.ilike('name', `%${literal(search)}%`)
  else folders = folderId ? folders.eq('parent_id', folderId) : folders.is('parent_id', null)
  // Both queries run side by side and share the signal, so leaving the place stops them together.
  // If either fails, the whole lookup fails.
  const [{ data: found }, { data: files }] = await Promise.all([
    folders.order('name').limit(most).abortSignal(signal).throwOnError(),
    backendClient
      .rpc('get_paginated_assets', {
        p_workspace_id: workspaceId,
        p_folder_id: folderId ?? undefined,
        p_search: search || undefined,
        p_limit: most,
      })
      .abortSignal(signal)
      .throwOnError(),
  ])
  // Folders are not sifted by type: one must still be able to go down to an image inside them.
  const wanted = (files as LibraryFile[]).filter(({ type }) => !fileType || type === fileType)
  return [
    ...found.map(({ id, name }) => ({ reference: { kind: 'folder' as const, id }, name, isFolder: true })),
    ...wanted.map((file) => ({
      reference: { kind: 'file' as const, id: file.id },
      name: file.name,
      thumbKey: storedFile(file).thumbKey,
      picture: file.thumbnail_url,
    })),
  ]
}

async function brandFilesIn({ workspaceId, folderId, search, signal }: PickerPlace): Promise<PickerItem[]> {
  let folders = backendClient.from('brand_hub_folders').select('id, name').eq('workspace_id', workspaceId)
  let assets = backendClient
    .from('brand_hub_assets')
    .select('id, name, asset_class, file_url, mime_type, data')
    .eq('workspace_id', workspaceId)
    .not('asset_class', 'in', '(font,text)')
  if (search) {
    folders = folders.ilike('name', `%${literal(search)}%`)
    assets = assets.ilike('name', `%${literal(search)}%`)
  } else {
    // The top level needs `is`, because in SQL a comparison with null by `=` matches no row.
    folders = folderId ? folders.eq('parent_id', folderId) : folders.is('parent_id', null)
    assets = folderId ? assets.eq('folder_id', folderId) : assets.is('folder_id', null)
  }
  const [{ data: found }, { data: files }] = await Promise.all([
    folders.order('sort_order').order('name').abortSignal(signal).throwOnError(),
    assets.order('created_at', { ascending: false }).limit(most).abortSignal(signal).throwOnError(),
  ])
  return [
    ...found.map(({ id, name }) => ({ reference: { kind: 'brand_folder' as const, id }, name, isFolder: true })),
    ...files.map(({ id, name, asset_class, file_url, mime_type, data }) => {
      // A file with a `storageKey` is shown through its private key, the small one if there is
      // one. Without it, an 'image/png' is shown from its `file_url`, and a file that is no image
      // gets no picture.
      const { colors, storageKey, thumbKey } = jsonObject(data)
      return {
        reference: { kind: 'brand' as const, id },
        name,
        colors: asset_class?.startsWith('color_') ? colors : undefined,
        thumbKey: storageKey ? jsonText(thumbKey) || jsonText(storageKey) : undefined,
        picture: !storageKey && mime_type?.startsWith('image/') ? file_url : undefined,
      }
    }),
  ]
}

/**
 * The request carries no words, so the names are sifted here after all collections have arrived.
 * The signal is not used: a lookup that was left still runs to its end.
 */
async function collectionsIn({ workspaceId, search }: PickerPlace): Promise<PickerItem[]> {
  const wish = { operation: 'list', workspace_id: workspaceId }
  const found = await callFunction('dam-collection-operations', wish, 'collections')
  return found
    .filter(({ name }) => holdsWords(name, search))
    .map(({ id, name }) => ({ reference: { kind: 'collection', id }, name }))
}

async function templatesIn({ workspaceId, search, signal }: PickerPlace): Promise<PickerItem[]> {
  const wish = { p_workspace_id: workspaceId, p_search: search, p_limit: most }
  const { data } = await backendClient.rpc('browse_templates', wish).abortSignal(signal).throwOnError()
  // Has to be awaited before the rows are mapped, since the mapping itself cannot wait.
  const say = await readyWords()
  // Drafts are left out. Templates of the scope 'tenant' keep the title they were given, while the
  // titles of all others go through `say`.
  return data
    .filter(({ status }) => status !== 'draft')
    .map(({ id, title_en, name, primary_thumbnail_ref, thumbnail_url, scope }) => ({
      reference: { kind: 'template', id },
      name: scope === 'tenant' ? title_en || name : say(title_en || name),
      picture: primary_thumbnail_ref || thumbnail_url,
    }))
}

async function templateCollectionsIn({ workspaceId, search, signal }: PickerPlace): Promise<PickerItem[]> {
  const { data } = await backendClient
    .from('workspace_template_collections')
    .select('id, name')
    .eq('workspace_id', workspaceId)
    .ilike('name', `%${literal(search)}%`)
    .order('sort_order')
    .abortSignal(signal)
    .throwOnError()
  return data.map(({ id, name }) => ({ reference: { kind: 'template_collection', id }, name }))
}

async function productsIn({ workspaceId, search, signal }: PickerPlace): Promise<PickerItem[]> {
  const found = await findProducts(workspaceId, search, signal, most)
  // The article number serves as the note, which tells products of the same name apart.
  return found.map(({ id, name, sku, image_url }) => ({
    reference: { kind: 'product', id },
    name,
    picture: image_url,
    note: sku,
  }))
}

/** What can be chosen from each list, at a place in it or by some words. */
export const findPickerItems: Record<PickerSource, (place: PickerPlace) => Promise<PickerItem[]>> = {
  files: filesIn,
  brand: brandFilesIn,
  collections: collectionsIn,
  templates: templatesIn,
  templateCollections: templateCollectionsIn,
  products: productsIn,
}
