import { nameTags, type TaggedFile } from '~/backend/functions/files/tags/nameTags'

export type OrganizedFile = TaggedFile & { title: string | null; folder_id: string | null }
/** What would put a file in order. Without `folder_id` it stays where it is. */
export type Proposal = { tags: string[]; folder_id?: string; title?: string; description?: string }

const most = 5

/** Of some words those that the file does not have yet, each once. */
export function newTags({ tags }: TaggedFile, offered: string[]): string[] {
  const known = new Set(tags.map((tag) => tag.toLowerCase()))
  return offered
    .filter((tag) => {
      const word = tag.toLowerCase()
      return !known.has(word) && known.add(word)
    })
    .slice(0, most)
}

/** Without an AI provider: words of the workspace and of other names that stand in its own, and what a good part of its neighbours have. */
export function plainProposal(file: OrganizedFile, neighbours: TaggedFile[], known: string[]): Proposal {
  const inName = nameTags([file, ...neighbours], known).filter(({ assetIds }) => assetIds.includes(file.id))
  const counts = new Map<string, number>()
  for (const { tags } of neighbours) for (const tag of tags) counts.set(tag, (counts.get(tag) ?? 0) + 1)
  const usual = [...counts].filter(([, count]) => count >= Math.max(2, neighbours.length / 3)).map(([tag]) => tag)
  return { tags: newTags(file, [...inName.map(({ name }) => name), ...usual]) }
}
