import type { VideoClip } from '~/modules/videos/model/film'
import { fontStack } from '~/packages/core/documents/webFonts'
import { useBrandFonts } from '~/shared/fonts/brandFonts'

/** The typeface in which the brand writes headlines, for words that come onto the film without one. */
export function useHeadingLook(workspaceId: string): Pick<VideoClip, 'fontFamily'> {
  const { data: brand } = useBrandFonts(workspaceId)
  const family = brand?.roles.heading
  return family ? { fontFamily: fontStack([family]) } : {}
}
