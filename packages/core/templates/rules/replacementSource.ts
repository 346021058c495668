import { isObject } from '~/packages/db/isObject'
import type { ElementKind } from './permissionCatalogue'

/** Where new content of an element may come from: anywhere, from a list, or from folders of the brand. */
export type ReplacementMode = 'any' | 'specific' | 'brand-assets'

export type ReplacementSource = { mode: ReplacementMode; sources: ReplacementMode[]; folders: string[]; list: string[] }

/** By which names the records of a kind hold this. */
type ReplacementFields = {
  mode: string
  /** Only pictures can have several sources at once. */
  sources?: string
  folders: string
  list: string
  enabled: string
  isNested?: boolean
}

const nested = { folders: 'brandAssetFolders', enabled: 'replaceEnabled', isNested: true }

export const replacementFields: Partial<Record<ElementKind, ReplacementFields>> = {
  image: {
    mode: 'replaceImageSource',
    sources: 'replaceImageSources',
    folders: 'brandAssetFolders',
    list: 'specificImages',
    enabled: 'replaceImage',
  },
  logo: { ...nested, mode: 'replaceImageSource', sources: 'replaceImageSources', list: 'specificImages' },
  icon: { ...nested, mode: 'replaceIconSource', list: 'specificIcons' },
  video: { ...nested, mode: 'replaceVideoSource', list: 'specificVideos' },
  shape: { ...nested, mode: 'replaceShapeSource', list: 'specificShapes' },
}

type Fields = Record<string, unknown>

/** The parts in a list; anything else holds none. */
export const listIn = (value: unknown) => (Array.isArray(value) ? value.filter(isObject) : [])

export const textsIn = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter((item): item is string => typeof item === 'string' && item !== '') : []

/** Reads what a rule says about sources; without any, everything goes. */
export function parseReplacementSource(source: unknown): ReplacementSource {
  const told = isObject(source) ? source : {}
  const [hasFolders, hasList] = ['library_folder' in told, 'list' in told]
  const folderIds = Array.isArray(told.library_folder)
    ? told.library_folder.map((folder) => isObject(folder) && folder.folderId)
    : []
  const sources: ReplacementMode[] = [
    ...(told.any === true || (!hasFolders && !hasList) ? (['any'] as const) : []),
    ...(hasList ? (['specific'] as const) : []),
    ...(hasFolders ? (['brand-assets'] as const) : []),
  ]
  return { mode: sources[0] ?? 'any', sources, folders: textsIn(folderIds), list: textsIn(told.list) }
}

/** The rule that reads as these sources. */
export const toReplacementSource = ({ sources, folders, list }: Omit<ReplacementSource, 'mode'>): Fields => ({
  ...(sources.includes('any') && { any: true }),
  ...(sources.includes('specific') && { list }),
  ...(sources.includes('brand-assets') && { library_folder: folders.map((folderId) => ({ folderId })) }),
})
