import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { referencesOf } from '~/packages/core/portals/portal'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { useObservable } from '~/shared/editor/observable'
import { usePortalEditor } from './portalEditor'

const nothing: FunctionAnswer<'show-portal'> = {
  workspace: { name: '', color: null },
  kit: { colors: [], fonts: [], faces: [] },
  shown: {},
  withheld: [],
  names: {},
  hasNews: false,
}

/** What visitors would see of all that the blocks name. Words are not asked for, so typing asks nothing. */
export function useShownBlocks() {
  const { id, content } = usePortalEditor()
  const { zones, brand_kit_id, settings } = useObservable(content)
  const blocks = zones.flatMap(({ sections }) =>
    sections.flatMap((section) =>
      section.blocks.map((block) => ({ id: block.id, block_type: block.block_type, items: referencesOf(block) })),
    ),
  )
  const query = useQuery({
    queryKey: ['portal-blocks', id, brand_kit_id, settings, blocks],
    queryFn: () => callFunction('show-portal', { portal_id: id, brand_kit_id, settings, blocks }),
    placeholderData: keepPreviousData,
    staleTime: 60_000,
  })
  const { data, error, refetch, isPlaceholderData } = query
  // What was chosen a moment ago is not in the answer from before.
  const isReady = data !== undefined
  return { ...(data ?? nothing), isReady, isCurrent: isReady && !isPlaceholderData, error, refetch }
}
