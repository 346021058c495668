import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { parseFlowDefinition, textsIn, type FlowDefinition } from './flowDefinition'

/** A preset of apps with the flow that it names. */
export type ResolvedOnboardingFlow = {
  presetKey: string
  presetDisplayName: string
  brand?: string
  /** Only a live one is shown to everybody of the brand. */
  mode: 'off' | 'preview' | 'live'
  flowKey: string
  renderer: 'standard' | 'onboarding-v2'
  definition: FlowDefinition
  appCategories?: string[]
}

const textOf = (value: Json | undefined) => (typeof value === 'string' && value ? value : undefined)

/** Reads the same record under the names that the database gives, or those that the browser keeps. */
const reader = (names: Record<keyof ResolvedOnboardingFlow, string>) => (stored: Json | undefined) => {
  const row = jsonObject(stored)
  const [presetKey, flowKey] = [textOf(row[names.presetKey]), textOf(row[names.flowKey])]
  if (!presetKey || !flowKey) return undefined
  const mode = row[names.mode]
  const flow: ResolvedOnboardingFlow = {
    presetKey,
    presetDisplayName: textOf(row[names.presetDisplayName]) ?? presetKey,
    brand: textOf(row[names.brand]),
    mode: mode === 'preview' || mode === 'live' ? mode : 'off',
    flowKey,
    renderer: row[names.renderer] === 'onboarding-v2' ? 'onboarding-v2' : 'standard',
    definition: parseFlowDefinition(row[names.definition]),
    appCategories: textsIn(row[names.appCategories]),
  }
  return flow
}

export const parseResolvedFlowRow = reader({
  presetKey: 'preset_key',
  presetDisplayName: 'display_name',
  brand: 'brand',
  mode: 'mode',
  flowKey: 'flow_key',
  renderer: 'renderer',
  definition: 'definition',
  appCategories: 'app_categories',
})

export const parseCachedResolvedFlow = reader({
  presetKey: 'presetKey',
  presetDisplayName: 'presetDisplayName',
  brand: 'brand',
  mode: 'mode',
  flowKey: 'flowKey',
  renderer: 'renderer',
  definition: 'definition',
  appCategories: 'appCategories',
})
