/** The ad networks, by the keys under which records name them. */
export const adPlatforms = ['google', 'meta', 'linkedin', 'tiktok'] as const

export type AdPlatform = (typeof adPlatforms)[number]
