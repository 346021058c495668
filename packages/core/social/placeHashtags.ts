/** Where a platform wants its tags, and how many. */
export type HashtagRule = {
  maxTags: number
  placement: 'caption' | 'first_comment' | 'split'
  /** Of a split, how many stand in the caption; half of them without it. */
  captionTags?: number
}

const rules: Record<string, HashtagRule | undefined> = {
  instagram: { maxTags: 10, placement: 'split', captionTags: 3 },
  tiktok: { maxTags: 5, placement: 'caption' },
  linkedin: { maxTags: 3, placement: 'caption' },
  facebook: { maxTags: 3, placement: 'caption' },
  youtube: { maxTags: 5, placement: 'caption' },
  x: { maxTags: 2, placement: 'caption' },
}
const usual: HashtagRule = { maxTags: 5, placement: 'caption' }

/** How many tags a post on a platform has, and where. */
export const hashtagRuleOf = (platform: string): HashtagRule => rules[platform.toLowerCase()] ?? usual

/** "#Blue Glaze!" as "BlueGlaze": a tag ends at whatever is no letter, digit or underscore. */
const tagOf = (text: string) => text.normalize('NFC').replace(/[^\p{L}\p{M}\p{N}_]/gu, '')

type Wanted = { aiTags: string[]; brandAlways: string[]; banned: string[]; platform: string; rule?: HashtagRule }

/** The tags of a post, those of the brand first, as its platform likes them. */
export function placeHashtags({ aiTags, brandAlways, banned, platform, rule }: Wanted) {
  const { maxTags, placement, captionTags } = rule ?? hashtagRuleOf(platform)
  const refused = new Set(banned.map((tag) => tagOf(tag).toLowerCase()))
  const tags = new Map<string, string>()
  for (const tag of [...brandAlways, ...aiTags].map(tagOf)) {
    const key = tag.toLowerCase()
    if (key && !refused.has(key) && !tags.has(key)) tags.set(key, tag)
  }
  const all = [...tags.values()].slice(0, Math.max(0, maxTags))
  const half = Math.min(Math.max(captionTags ?? Math.ceil(all.length / 2), 0), all.length)
  const inCaption = { caption: all.length, first_comment: 0, split: half }[placement]
  return { all, caption: all.slice(0, inCaption), firstComment: all.slice(inCaption) }
}
