import { guideLines } from '~/modules/canvas/brand/brandGuides'
import type { OfferedColor } from '~/modules/canvas/colors/keepReadable'
import { contrastOf } from '~/packages/core/brand/brandTheme'
import { allAssetsQuery } from '~/shared/brand/assets/brandAssets'
import { type CanvasTemplate, distinctTemplates } from '~/shared/drawing/templates/canvasTemplate'
import {
  buildStyleGuidance,
  detectStyleIntent,
  type StyleIntent,
  toneWords,
} from '~/shared/drawing/templates/matching/styleIntent'
import {
  enrichTemplateSignatures,
  type TemplateSignature,
  templateToSignature,
  tonesOfDesign,
} from '~/shared/drawing/templates/matching/templateSignature'
import { templatesQuery } from '~/shared/drawing/templates/templatesData'
import { buildStyleReferencePrompt } from './styleReference'
import type { Wish } from './wish'

type Place = Pick<Wish, 'queryClient' | 'editor'>

/** Templates of the workspace and of the catalogue; those that hold some words come first. */
export async function templatesFor({ queryClient, editor }: Place, search = ''): Promise<CanvasTemplate[]> {
  const ask = async (words: string) => {
    const query = templatesQuery(editor.effectiveWorkspaceId, { category: '', below: '', search: words })
    const { pages } = await queryClient.fetchInfiniteQuery(query)
    return pages.flat()
  }
  const found = await Promise.all([...(search ? [ask(search)] : []), ask('')])
  return distinctTemplates(found.flat())
}

/** What the guides of the brand say. A design goes on without them. */
export async function brandGuides({ queryClient, editor, userId, site }: Wish): Promise<string[]> {
  if (site) return []
  const place = { userId, workspaceId: editor.effectiveWorkspaceId }
  return queryClient.fetchQuery(allAssetsQuery(place)).then(
    ({ brand_assets = {} }) => guideLines(Object.values(brand_assets).flat()),
    () => [],
  )
}

const usualDark = '#14171f'
const usualLight = '#ffffff'
/** White letters can be read there, or black ones. */
const enough = 7

/**
 * The colours that a wish asks for by a photo, or by words such as "dark"; undefined where it names none. In words the brand
 * keeps its colours, and only what lies behind them changes.
 */
export function askedColors({ request, references, brand }: Pick<Wish, 'request' | 'references' | 'brand'>) {
  const [first, ...others] = new Set(references.flatMap(({ profile }) => profile.dominantColors))
  if (first) return [{ value: first, role: 'background' }, ...others.map((value): OfferedColor => ({ value }))]
  const { descriptors = [], matchedPreset } = detectStyleIntent(request, []) ?? {}
  const ofPreset: OfferedColor[] = matchedPreset
    ? [
        { value: matchedPreset.primaryColor, role: 'primary' },
        { value: matchedPreset.secondaryColor, role: 'secondary' },
        { value: matchedPreset.accentColor, role: 'accent' },
      ]
    : []
  const colors = brand.colors.length > 0 ? brand.colors : ofPreset
  const [isDark, isLight] = [descriptors.includes('dark'), descriptors.includes('light')]
  if (isDark === isLight) return brand.colors.length > 0 || ofPreset.length === 0 ? undefined : ofPreset
  const [other, usual] = isDark ? ['#ffffff', usualDark] : ['#000000', usualLight]
  const own = colors.find(({ value }) => contrastOf(value, other) >= enough)?.value
  const ground = { value: own ?? usual, role: 'background' }
  return [ground, ...colors.filter(({ role }) => role !== 'background')]
}

/** Each has to be read for its colours, so the workspace's first ones speak for all. */
const mostRead = 12

/** Among what may a wish mean: those of the name that it says, else the workspace's own with their tones. */
async function looksToMeet(wish: Wish, { likeReference, descriptors }: StyleIntent): Promise<TemplateSignature[]> {
  if (likeReference) return (await templatesFor(wish, likeReference)).map(templateToSignature)
  if (!descriptors.some((word) => toneWords.includes(word))) return []
  const own = (await templatesFor(wish)).filter(({ isOwn }) => isOwn).slice(0, mostRead)
  const read = await wish.queryClient.fetchQuery({
    queryKey: ['templates', wish.editor.effectiveWorkspaceId, 'looks', own.map(({ id }) => id)],
    queryFn: () => enrichTemplateSignatures(own.map(templateToSignature)),
    staleTime: 600_000,
  })
  return read.map((signature) => ({ ...signature, toneDescriptors: tonesOfDesign(signature.colors) }))
}

/** The look that a wish names, as an instruction; empty where it names none. */
export async function styleLines(wish: Wish): Promise<string[]> {
  const { request, references } = wish
  const ofPhotos = references.map(buildStyleReferencePrompt)
  const named = detectStyleIntent(request, [])
  if (!named) return ofPhotos
  const intent = detectStyleIntent(request, await looksToMeet(wish, named).catch(() => [])) ?? named
  // Only those that are told of have to be read.
  const matchedSignatures = await enrichTemplateSignatures(intent.matchedSignatures)
  return [...ofPhotos, buildStyleGuidance({ ...intent, matchedSignatures })]
}
