import { guideLines } from '~/modules/canvas/brand/brandGuides'
import { allAssetsQuery } from '~/shared/brand/assets/brandAssets'
import { type CanvasTemplate, distinctTemplates } from '~/shared/drawing/templates/canvasTemplate'
import { buildStyleGuidance, detectStyleIntent } from '~/shared/drawing/templates/matching/styleIntent'
import { enrichTemplateSignatures, templateToSignature } from '~/shared/drawing/templates/matching/templateSignature'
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

/** The look that a wish names, as an instruction; empty where it names none. */
export async function styleLines(wish: Wish): Promise<string[]> {
  const { request, references } = wish
  const ofPhotos = references.map(buildStyleReferencePrompt)
  const named = detectStyleIntent(request, [])
  if (!named) return ofPhotos
  const { likeReference } = named
  const templates = likeReference ? await templatesFor(wish, likeReference).catch(() => []) : []
  const intent = detectStyleIntent(request, templates.map(templateToSignature)) ?? named
  // Only those that are told of have to be read.
  const matchedSignatures = await enrichTemplateSignatures(intent.matchedSignatures)
  return [...ofPhotos, buildStyleGuidance({ ...intent, matchedSignatures })]
}
