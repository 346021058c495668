/*
 * Translates between a stored suggestion, the fields a person edits and the corrections sent back.
 * `editedFrom` makes the starting values, and `overridesOf` makes them again to find what differs,
 * so both sides always compare against the same reading of the proposal.
 */
import type { Database } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

type Tables = Database['public']['Tables']
type Asset = Tables['assets']['Row']

export type Suggestion = Tables['ai_suggestions']['Row'] & {
  asset: Pick<Asset, 'id' | 'name' | 'type' | 'thumbnail_url' | 'state' | 'metadata' | 'tags' | 'folder_id'> | null
}

/** What a person made of a suggestion. A folder of null is the top level. */
export type Overrides = { tags?: string[]; title?: string; description?: string; folderId?: string | null }

/**
 * The order of the values is their rank: the first that gives text wins, and empty text stands for
 * none.
 */
const firstText = (values: unknown[]) => values.map(jsonText).find(Boolean) ?? ''

/** The title and description that were proposed, under whatever name. */
export function proposedWords({ details }: Pick<Suggestion, 'details'>) {
  const said = jsonObject(details)
  return {
    title: firstText([said.suggested_title, said.new_title, said.proposed_name]),
    description: firstText([said.suggested_description, said.new_description, said.proposed_description]),
  }
}

export type Edited = { tags: string[]; title: string; description: string; folderId: string | null }

/**
 * Tags of null become an empty list, so the form needs no check for null.
 */
export const editedFrom = (suggestion: Suggestion): Edited => ({
  tags: suggestion.suggested_tags ?? [],
  folderId: suggestion.suggested_folder_id,
  ...proposedWords(suggestion),
})

/**
 * Makes the order of tags irrelevant: `['b', 'a']` and `['a', 'b']` both give `["a","b"]`.
 * `toSorted` leaves the given list as it was.
 */
const sorted = (tags: string[]) => JSON.stringify(tags.toSorted())

/** Only what was changed; nothing where the suggestion is taken as it is. */
export function overridesOf(suggestion: Suggestion, edited: Edited): Overrides | undefined {
  const before = editedFrom(suggestion)
  const { title, description } = edited
  const changes: Overrides = {}
  // Tags are sent only if some were proposed and some are left, so an emptied list counts as no
  // correction.
  if (before.tags.length > 0 && edited.tags.length > 0 && sorted(before.tags) !== sorted(edited.tags))
    changes.tags = edited.tags
  // Compared without outer spaces, and a blank field is no correction: " Blue bottle " against
  // "Blue bottle" sends nothing, "Bottle" is sent.
  if (title.trim() && title.trim() !== before.title) changes.title = title.trim()
  if (description.trim() && description.trim() !== before.description) changes.description = description.trim()
  // Null is a real choice here, so there is no check for emptiness: from `glazes` to the top level
  // sends `folderId: null`.
  if (suggestion.suggestion_type === 'folder_move' && edited.folderId !== before.folderId)
    changes.folderId = edited.folderId
  return Object.keys(changes).length > 0 ? changes : undefined
}
