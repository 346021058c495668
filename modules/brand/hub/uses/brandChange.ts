import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import { jsonObject } from '~/packages/db/jsonObject'
import { colorKey, familyKey, type BrandChange } from '~/packages/core/brand/brandUses'
import { createObservable } from '~/shared/editor/observable'
import type { BrandChangePropagation, Postponed } from './colorChanges'
import type { ImpactDesign, Worn } from '~/shared/brand/uses/impact'

/** By what the designs are found that still look as before. */
export const wornBefore = ({ colors = {}, fonts = {}, texts = {} }: BrandChange): Worn => ({
  assetId: Object.keys(texts)[0],
  colors: Object.keys(colors),
  fonts: Object.keys(fonts),
})

/** The change about which the hub asks. */
export const askedChange = createObservable<BrandChangePropagation | undefined>(undefined)

/** Asks whether designs follow a change. It asks nothing where none wears what changed. */
export function offerBrandChange(change: BrandChangePropagation): void {
  const { colors = {}, fonts = {}, texts = {} } = change
  if ([colors, fonts, texts].some((values) => Object.keys(values).length > 0)) askedChange.set(change)
}

type Place = { workspaceId: string; userId: string }

/** Carries a change into designs while the person does something else. */
export async function startBrandChange({ workspaceId }: Place, change: BrandChangePropagation, chosen: ImpactDesign[]) {
  const { assetName: name, colors, fonts, texts } = change
  const idsOf = (isPortal: boolean) =>
    chosen.filter(({ kind: one }) => (one === 'portal') === isPortal).map(({ id: one }) => one)
  const wish = { name, colors, fonts, texts, design_ids: idsOf(false), portal_ids: idsOf(true) }
  const { id } = await callFunction('apply-brand-change', {
    id: crypto.randomUUID(),
    workspace_id: workspaceId,
    ...wish,
  })
  return id
}

const kind = 'brand_change'
const postponed = 'postponed'

/** Keeps in mind what designs were not to follow yet: "Used in" offers it again. */
export async function postponeBrandChange({ workspaceId, userId }: Place, change: BrandChangePropagation) {
  const row = { kind, title: change.assetName, status: postponed, workspace_id: workspaceId, user_id: userId }
  await backendClient.from('background_jobs').insert({ ...row, result: JSON.parse(JSON.stringify(change)) })
}

export const forgetPostponed = async (ids: string[]) => {
  if (ids.length > 0) await backendClient.from('background_jobs').delete().in('id', ids)
}

const postponedQuery = (workspaceId: string, userId: string) =>
  backendQuery(['background-jobs', 'brand-postponed', workspaceId, userId], () =>
    backendClient
      .from('background_jobs')
      .select('id, result')
      .match({ workspace_id: workspaceId, user_id: userId, kind, status: postponed })
      .order('created_at', { ascending: false })
      .limit(100),
  )

const valuesIn = (stored: unknown): Record<string, string> =>
  Object.fromEntries(
    Object.entries(Object(stored)).filter((entry): entry is [string, string] => typeof entry[1] === 'string'),
  )

/** The changes that designs have not followed yet, the latest first. */
export function usePostponedChanges(workspaceId: string): Postponed[] {
  const { data = [] } = useQuery(postponedQuery(workspaceId, useUserId()))
  return data.map(({ id, result }) => {
    const { assetName, assetId, ...stored } = jsonObject(result)
    const change: BrandChangePropagation = {
      assetName: typeof assetName === 'string' ? assetName : '',
      assetId: typeof assetId === 'string' ? assetId : undefined,
      colors: valuesIn(stored.colors),
      fonts: valuesIn(stored.fonts),
      texts: valuesIn(stored.texts),
    }
    return { id, change }
  })
}

/** The one of these by which something became what it is now. */
export function changeOf(worn: Worn, postponed: Postponed[]): Postponed | undefined {
  const colors = new Set(worn.colors?.map(colorKey))
  const fonts = new Set(worn.fonts?.map(familyKey))
  return postponed.find(
    ({ change }) =>
      (worn.assetId !== undefined && worn.assetId === change.assetId) ||
      Object.values(change.colors ?? {}).some((color) => colors.has(colorKey(color))) ||
      Object.values(change.fonts ?? {}).some((family) => fonts.has(familyKey(family))),
  )
}
