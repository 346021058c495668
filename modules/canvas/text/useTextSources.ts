/*
 * Checks the words of a text against the rules that need loaded data: lists of swear words and the
 * texts a brand has saved. The constraints decide which queries run at all, and `problemOf` then
 * judges from whatever has arrived. While a list is still loading, its rule reports no problem.
 * The result is memoised on the loaded data, so its identity changes when an answer comes in.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { allAssetsQuery, foldersQuery, wordsOf } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { isInFolders } from '~/shared/drawing/permissions/ruleChoices'
import { loadSwearWords, swearingProblem } from '~/packages/core/templates/rules/swearing'
import type { TextConstraints, TextProblem } from '~/packages/core/templates/rules/textRules'
import { text } from '~/packages/core/text'

export type TextSources = { problemOf: (words: string, rules: TextConstraints) => TextProblem | undefined }

/**
 * Runs of white space count as one space, so "Kiln \n Glaze " equals "Kiln Glaze"; upper and lower
 * case still differ.
 */
const plain = (words: string) => words.replaceAll(/\s+/g, ' ').trim()

/** What rules of texts need besides the rules: swear words, and what the brand has saved. Loaded once a text needs it. */
export function useTextSources(constraints: ReadonlyMap<string, TextConstraints>): TextSources {
  const place = useAssetPlace()
  const all = [...constraints.values()]
  // Without duplicates and in a fixed order, so that texts asking for de, en and en, de share one
  // cached query.
  const languages = [...new Set(all.flatMap((rules) => rules.swearingFilterLanguages ?? []))].toSorted()
  const needsBrand = all.some(({ contentType }) => contentType === 'brand-asset') && place.workspaceId !== ''
  const { data: swearing } = useQuery({
    queryKey: ['swear-words', languages],
    queryFn: async () => {
      const load = async (language: string) => [language, await loadSwearWords(language)] as const
      return new Map(await Promise.all(languages.map(load)))
    },
    enabled: languages.length > 0,
    staleTime: Infinity,
  })
  const { data: assets } = useQuery({ ...allAssetsQuery(place), enabled: needsBrand })
  const { data: folders } = useQuery({ ...foldersQuery('brand', place), enabled: needsBrand })
  return useMemo(() => {
    const saved = assets?.brand_assets?.text
    return {
      problemOf(words, rules) {
        const { contentType, brandAssetFolders = [], brandAssetIds = [], swearingFilterLanguages = [] } = rules
        // Swearing is judged before the brand rule, and just the first word found is reported.
        const [word] = swearingFilterLanguages.flatMap((language) => swearing?.get(language)?.(words) ?? [])
        if (word) return swearingProblem(word)
        if (contentType !== 'brand-asset' || !saved || !folders || !words.trim()) return undefined
        // A brand rule that names neither folders nor ids accepts any saved text.
        const isAny = brandAssetFolders.length === 0 && brandAssetIds.length === 0
        const fits = saved.some(
          (asset) =>
            (isAny || brandAssetIds.includes(asset.id) || isInFolders(folders, asset.folder_id, brandAssetFolders)) &&
            plain(wordsOf(asset)) === plain(words),
        )
        return fits ? undefined : text('rules:text.brand', 'Choose a text that the brand has saved')
      },
    }
  }, [assets, swearing, folders])
}
