type Post = { content: string; link_url: string | null }

/** What a post says at a network: where a link has no place of its own it ends the text. */
export const wordsAt = (platform: string, { content, link_url }: Post, hasPictures: boolean): string =>
  platform === 'instagram' || (platform === 'facebook' && hasPictures)
    ? [content, link_url].filter(Boolean).join('\n\n')
    : content

const most: Record<string, number | undefined> = { linkedin: 3000, facebook: 63_206, instagram: 2200 }

/** How many letters a network leaves; below 0 it refuses the post. */
export function lettersLeft(platform: string, post: Post, hasPictures: boolean): number | undefined {
  const limit = most[platform]
  return limit === undefined ? undefined : limit - wordsAt(platform, post, hasPictures).length
}
