import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { publicFileAddress } from '~/packages/db/publicFileAddress'
import { logoAsPixels } from './logoAsPixels'

const largest = 5 * 1024 * 1024

/** What a picture is for. Its file is named by it. */
export type BrandImage = 'logo_url' | 'logo_dark_url' | 'favicon_url' | 'signing_logo'

/** Why a file cannot be the picture of a brand; undefined where it can. */
export function refuseBrandImage(file: File): string | undefined {
  if (!file.type.startsWith('image/')) return translations.t('ui-settings:brand.noImage', 'Please select an image file')
  return file.size > largest ? translations.t('ui-settings:brand.tooLarge', 'Image must be under 5MB') : undefined
}

/** Stores a picture beside the former ones, and answers its address. */
export async function uploadBrandImage(workspaceId: string, slot: BrandImage, given: File): Promise<string> {
  const file = slot === 'logo_url' ? await logoAsPixels(given) : given
  const extension = file.name.split('.').at(-1)?.toLowerCase() || 'png'
  const path = `${workspaceId}/${slot}-${Date.now()}.${extension}`
  const wishes = { contentType: file.type, upsert: false }
  const { error } = await backendClient.storage.from('brand-assets').upload(path, file, wishes)
  if (error) throw error
  return publicFileAddress('brand-assets', path)
}
