import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

export const flowVariants = ['login', 'signup', 'creator-pass'] as const
export type FlowVariant = (typeof flowVariants)[number]

export const flowScreens = ['login', 'signup', 'verify', 'confirm', 'transition'] as const
export type FlowScreen = (typeof flowScreens)[number]

/** How the way in looks and speaks for the people of a brand. What is absent stays as it is for everybody. */
export type FlowDefinition = {
  version?: number
  /** Texts by their translation key. */
  copy?: Record<string, string>
  variants?: FlowVariant[]
  screens?: FlowScreen[]
  moduleTiles?: { source?: 'catalog' | 'preset-apps'; include?: string[] }
}

/** Whether people get the words of a flow on a screen. One that names neither screens nor variants has them all. */
export const servesScreen = ({ variants, screens }: FlowDefinition, variant: FlowVariant, screen?: FlowScreen) =>
  (variants?.includes(variant) ?? true) && (!screen || (screens?.includes(screen) ?? true))

export const textsIn = (list: Json | undefined): string[] | undefined =>
  Array.isArray(list) ? list.filter((entry) => typeof entry === 'string') : undefined

const known = <Id extends string>(list: Json | undefined, ids: readonly Id[]) => {
  const named = textsIn(list)
  return named && ids.filter((id) => named.includes(id))
}

const withoutAbsent = <T extends object>(values: T): T | undefined => {
  const present = Object.entries(values).filter(([, value]) => value !== undefined)
  return present.length > 0 ? (Object.fromEntries(present) as T) : undefined
}

/** Reads a stored definition. What makes no sense in it is left out. */
export function parseFlowDefinition(stored: Json | undefined): FlowDefinition {
  const { version, copy, variants, screens, moduleTiles } = jsonObject(stored)
  const texts = Object.entries(jsonObject(copy)).filter(
    (entry): entry is [string, string] => typeof entry[1] === 'string' && entry[1] !== '',
  )
  const { source, include } = jsonObject(moduleTiles)
  const tiles = textsIn(include)
  const definition: FlowDefinition = {
    version: typeof version === 'number' ? version : undefined,
    copy: texts.length > 0 ? Object.fromEntries(texts) : undefined,
    variants: known(variants, flowVariants),
    screens: known(screens, flowScreens),
    moduleTiles: withoutAbsent({
      source: source === 'catalog' || source === 'preset-apps' ? source : undefined,
      include: tiles && tiles.length > 0 ? tiles : undefined,
    }),
  }
  return withoutAbsent(definition) ?? {}
}
