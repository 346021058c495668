import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import type { Json } from '~/packages/db/database.types'
import { applyRegionHeader } from '~/packages/db/routingRegion'

export type BrandAssetRow = {
  id: string
  name: string
  asset_class: string | null
  file_url: string | null
  mime_type: string | null
  folder_id: string | null
  data: Json
  tags: string[] | null
  /** Left out of what stands in for an asset. */
  file_size?: number | null
  created_at?: string
  created_by?: string | null
}
export type FoundAsset = BrandAssetRow & { source: 'brand' | 'personal' }
export type AssetFolder = {
  id: string
  name: string
  parent_id: string | null
  sort_order: number | null
  /** How much of the asked classes lies in it, where that was asked. */
  item_count?: number
  /** Something lies in it, of whatever class. */
  is_used?: boolean
  /** For what it was made. */
  asset_class?: string | null
}

type Fields = { [name: string]: Json | undefined }
type Options = { asset_class?: string; folder_id?: string; below?: string; limit?: number; offset?: number }
type Page<Row> = { data: Row[]; total?: number }

export type Duplicate = {
  isDuplicate: boolean
  duplicateAssetId: string | null
  duplicateAssetName: string | null
  duplicateFolderName: string | null
  canEdit: boolean
}

type Settings = {
  serviceToken: () => Promise<string | null>
  userId: () => string | undefined
  workspaceId: () => string | undefined
  address: string
}

const folderPage = 500
/** Those that are set: an empty one asks for nothing. */
const given = (options: object) =>
  Object.entries(options).flatMap(([name, value]) => (value ? [[name, String(value)]] : []))

/** Reads and writes the brand's assets and a person's own, as the signed-in person. */
export class BrandAssetsClient {
  private settings: Settings

  constructor(settings: Settings) {
    this.settings = settings
  }

  private async headers() {
    const token = await this.settings.serviceToken()
    if (!token) throw new Error('BrandAssetsClient: no service token')
    const userId = this.settings.userId()
    if (!userId) throw new Error('BrandAssetsClient: no user ID')
    const workspaceId = this.settings.workspaceId()
    return applyRegionHeader({
      ...edgeFunctionHeaders(token),
      'x-service-token': token,
      'x-user-id': userId,
      ...(workspaceId && { 'x-workspace-id': workspaceId }),
    })
  }

  private async ask<Answer>(action: string, request: RequestInit & { query?: string }): Promise<Answer> {
    const { query = '', ...more } = request
    const headers = await this.headers()
    const answer = await fetch(`${this.settings.address}/functions/v1/brand-assets-api${query}`, { ...more, headers })
    if (!answer.ok) {
      throw new Error(`BrandAssetsClient ${action} failed (${answer.status}): ${await answer.text()}`)
    }
    return answer.json()
  }

  private get<Answer>(action: string, parameters: string[][] = []): Promise<Answer> {
    return this.ask(action, { query: `?${new URLSearchParams([['action', action], ...parameters])}` })
  }

  private post<Answer>(action: string, fields: Fields): Promise<Answer> {
    return this.ask(action, { method: 'POST', body: JSON.stringify({ action, ...fields }) })
  }

  listBrandAssets = (options: Options = {}) => this.get<Page<BrandAssetRow>>('brand-assets', given(options))
  listPersonalAssets = (options: Options = {}) => this.get<Page<BrandAssetRow>>('personal-assets', given(options))
  listAll = () => this.get<{ brand_assets?: Record<string, BrandAssetRow[]> }>('all')

  listFolders = (
    assetClass?: string,
    { limit, offset, counted }: { limit?: number; offset?: number; counted?: string } = {},
  ) =>
    this.get<Page<AssetFolder>>('list-folders', [
      ...given({ asset_class: assetClass, counted }),
      ...Object.entries({ limit, offset }).flatMap(([name, value]) =>
        value === undefined ? [] : [[name, `${value}`]],
      ),
    ])

  async listAllFolders(assetClass?: string, counted?: string): Promise<AssetFolder[]> {
    const folders: AssetFolder[] = []
    for (;;) {
      const { data, total = 0 } = await this.listFolders(assetClass, {
        limit: folderPage,
        offset: folders.length,
        counted,
      })
      folders.push(...data)
      if (data.length < folderPage || folders.length >= total) return folders
    }
  }

  searchAssets = (q: string, options: { asset_class?: string; source?: 'brand' | 'personal'; limit?: number } = {}) =>
    this.get<Page<FoundAsset>>('search', [['q', q], ...given(options)])

  createPersonalAsset = (fields: Fields) => this.post<{ data: BrandAssetRow }>('create-personal-asset', fields)
  createBrandAsset = (fields: Fields) => this.post<{ data: BrandAssetRow }>('create-brand-asset', fields)
  updateBrandAsset = (id: string, fields: Fields) =>
    this.post<{ data: BrandAssetRow }>('update-brand-asset', { id, ...fields })
  /** Moves files and folders into a folder, or without one to the top. */
  moveBrandItems = (ids: string[], folder_ids: string[], target: string | null) =>
    this.post<{ moved: number }>('move-brand-items', { ids, folder_ids, target })
  /** The file of the same content in a section of the brand. */
  checkDuplicateAsset = async (checksum: string, asset_class: string) =>
    (await this.get<{ data: Duplicate }>('duplicate', given({ checksum, asset_class }))).data
  updatePersonalAsset = (id: string, fields: Fields) => this.post('update-personal-asset', { id, ...fields })
  async deletePersonalAsset(id: string): Promise<void> {
    await this.post('delete-personal-asset', { id })
  }
  listPersonalFolders = (
    options: { asset_class?: string; parent_id?: string; counted?: string; limit?: number } = {},
  ) => this.get<Page<AssetFolder>>('list-personal-folders', given(options))
  createPersonalFolder = (fields: Fields) => this.post<{ data: AssetFolder }>('create-personal-folder', fields)
}
