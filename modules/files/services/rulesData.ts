import { onlineManager, queryOptions, useQueries, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'
import {
  asRule,
  fileActions,
  restrictionsOf,
  type ActionRule,
  type FileAction,
  type FileRules,
  type Restrictions,
} from './rules'

const atOnce = 100

const rulesQuery = (ids: string[]) =>
  queryOptions({
    queryKey: ['asset-rules', ids],
    queryFn: async ({ signal }): Promise<Record<string, FileRules>> => {
      const { data } = await backendClient
        .rpc('get_asset_rules', { p_asset_ids: ids })
        .abortSignal(signal)
        .throwOnError()
      return Object.fromEntries(
        data.map(({ asset_id, download, share, publish, print }) => {
          // What cannot be understood stays closed.
          const [d, s, p, r] = [download, share, publish, print].map((rule) => asRule(rule) ?? 'deny')
          return [asset_id, { download: d!, share: s!, publish: p!, print: r! }]
        }),
      )
    },
    staleTime: 120_000,
  })

export type RuleBook = {
  /** Undefined while the rules of the file are not known. */
  rulesOf: (id: string) => FileRules | undefined
  /** Waits for them; undefined where they cannot be read. */
  ask: (id: string) => Promise<FileRules | undefined>
  hasFailed: boolean
  retry: () => void
}

const inPages = (ids: string[]): string[][] =>
  Array.from({ length: Math.ceil(ids.length / atOnce) }, (_, page) => ids.slice(page * atOnce, (page + 1) * atOnce))

/** What may be done with the files in a list, asked for a hundred at a time. Those that come later are asked for alone. */
export function useFileRules(ids: string[]): RuleBook {
  const queryClient = useQueryClient()
  const [pages, setPages] = useState(() => inPages(ids))
  const asked = new Set(pages.flat())
  const added = ids.filter((id) => !asked.has(id))
  if (added.length > 0) setPages([...pages, ...inPages(added)])
  const book = useQueries({
    queries: pages.map(rulesQuery),
    combine: (results) => {
      // Read here, as the page is drawn anew only for what this has read.
      const read = results.map(({ data }) => data)
      return {
        rulesOf: (id: string) => read.find((rules) => rules?.[id])?.[id],
        hasFailed: results.some(({ isError }) => isError),
        retry: () => results.forEach((result) => result.isError && void result.refetch()),
      }
    },
  })
  const ask = async (id: string) => {
    const known = book.rulesOf(id)
    // Without a connection the answer would come when nobody waits for it any more.
    if (known || !onlineManager.isOnline()) return known
    const page = pages.find((some) => some.includes(id)) ?? [id]
    return queryClient.fetchQuery(rulesQuery(page)).then(
      (rules) => rules[id],
      () => undefined,
    )
  }
  return { ...book, ask }
}

export type EntityType = 'asset' | 'folder'
export type SetRestrictions = Restrictions & {
  /** What holds without a rule of its own. */
  inherited: Restrictions
}

/** What is set for one file or folder, to change it. */
export const restrictionsQuery = (id: string, type: EntityType) =>
  queryOptions({
    queryKey: ['asset-restrictions', id, type],
    queryFn: async ({ signal }): Promise<SetRestrictions> => {
      const { data } = await backendClient
        .rpc('get_asset_restrictions', { p_asset_id: id, p_entity_type: type })
        .abortSignal(signal)
        .throwOnError()
      const { inherited = {}, ...stored } = jsonObject(data)
      return { ...restrictionsOf(stored), inherited: restrictionsOf(inherited) }
    },
    // Read anew for each dialog, and never while one is being filled in.
    gcTime: 0,
    staleTime: Infinity,
  })

/** What somebody has changed: null takes a rule away, and what is not named stays. */
export type RuleChanges = { rules: Partial<Record<FileAction, ActionRule | null>>; visibleToGroups?: string[] }

export async function saveRestrictions(ids: string[], type: EntityType, changes: RuleChanges): Promise<void> {
  const { rules, visibleToGroups } = changes
  const p_changes: JsonObject = visibleToGroups ? { visible_to_groups: visibleToGroups } : {}
  for (const action of fileActions) if (rules[action] !== undefined) p_changes[`${action}_rule`] = rules[action]
  const { data } = await backendClient
    .rpc('set_asset_restrictions', { p_entity_ids: ids, p_entity_type: type, p_changes })
    .throwOnError()
  if (data < ids.length) throw new Error('You may not change all of them')
}
