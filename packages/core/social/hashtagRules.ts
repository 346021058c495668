import { placeHashtags } from './placeHashtags'

const keyOf = (tag: string) => tag.replace('#', '').toLowerCase()

/** A text without the tags that its workspace forbids. */
export function withoutTags(text: string, banned: string[]): string {
  const refused = new Set(banned.map(keyOf))
  return text.replace(/ ?#[\p{L}\p{M}\p{N}_]+/gu, (tag) => (refused.has(keyOf(tag.trim())) ? '' : tag)).trim()
}

type Post = { caption: string; hashtags: string[] }

/** A new caption as its workspace wants it: with all the tags that every post carries, and none that no post may. */
export function byHashtagRules<Written extends Post>(post: Written, always: string[], banned: string[]): Written {
  const rule = { placement: 'caption', maxTags: always.length + post.hashtags.length } as const
  const { all } = placeHashtags({ aiTags: post.hashtags, brandAlways: always, banned, platform: '', rule })
  return { ...post, caption: withoutTags(post.caption, banned), hashtags: all.map((tag) => `#${tag}`) }
}
