import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { localText, readJson } from '~/packages/db/textStore'
import { parseCachedResolvedFlow, parseResolvedFlowRow, type ResolvedOnboardingFlow } from './resolvedFlow'

type Wanted = { preset: string } | { brand: string }

/** The flow of a preset, or the one that a brand's people get; null when there is none. */
export function resolvedFlowQuery(wanted: Wanted) {
  return queryOptions({
    queryKey: ['onboarding-flow-resolved', wanted],
    queryFn: async ({ signal }): Promise<ResolvedOnboardingFlow | null> => {
      const wish = 'preset' in wanted ? { p_preset_key: wanted.preset } : { p_brand: wanted.brand }
      const { data } = await backendClient.rpc('resolve_onboarding_flow', wish).abortSignal(signal).throwOnError()
      const flow = parseResolvedFlowRow(data) ?? null
      if ('brand' in wanted) keepFlowOfBrand(wanted.brand, flow, new Date())
      return flow
    },
    staleTime: 5 * 60_000,
  })
}

const keyOf = (brand: string) => `zorvex:onboarding_flow:${brand}`
const hour = 3_600_000

function keepFlowOfBrand(brand: string, flow: ResolvedOnboardingFlow | null, now: Date): void {
  localText.set(keyOf(brand), JSON.stringify({ flow, at: now.getTime() }))
}

/** After a change of flows: no page of a brand begins with former words here. */
export function forgetFlowsOfBrands(): void {
  for (const key of localText.keys()) if (key.startsWith(keyOf(''))) localText.remove(key)
}

/** What the brand answered within the last hour, "none" included; undefined when nobody has asked. */
export function keptFlowOfBrand(brand: string, now: Date): ResolvedOnboardingFlow | null | undefined {
  const { flow, at } = jsonObject(readJson<Json>(localText.get(keyOf(brand))))
  const isFresh = typeof at === 'number' && now.getTime() - at < hour
  return isFresh ? (parseCachedResolvedFlow(flow) ?? null) : undefined
}
