import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'

export const libraries = ['headlineLibrary', 'descriptionLibrary', 'primaryTextLibrary'] as const
export type Library = (typeof libraries)[number]

/** How much of a text people see; some networks cut it there. */
export const lengths: Record<Library, Partial<Record<AdPlatform, number>>> = {
  headlineLibrary: { google: 30, meta: 40, linkedin: 70 },
  descriptionLibrary: { google: 90, meta: 30, linkedin: 150 },
  primaryTextLibrary: { meta: 125, tiktok: 100 },
}
