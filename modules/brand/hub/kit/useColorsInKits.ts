import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { type BrandColor, gradientCss } from '~/packages/core/brand/brandKitEdits'
import type { BrandKit } from '~/shared/brand/brandKits'
import { brandKitsQuery, changeBrandKit } from '~/shared/brand/brandKitsData'
import { draftOf, kitEdits } from './kitDraft'
import { kitLists } from './kitLists'

const lookOf = (color: BrandColor) => (color.type === 'gradient' ? gradientCss(color) : color.hex.toLowerCase())

/** Which kits have all of some colours, and how these come into a kit or out of it. */
export function useColorsInKits() {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { data: kits = [] } = useQuery(brandKitsQuery(workspaceId))
  const missingIn = (kit: BrandKit, colors: BrandColor[]) => {
    const known = new Set(draftOf(kit, []).colors.map(lookOf))
    return colors.filter((color) => !known.has(lookOf(color)))
  }
  const toggle = useMutation({
    meta: { failureTitle: t('kit.notSaved', 'The kit could not be saved') },
    mutationFn: async ({ kit, colors }: { kit: BrandKit; colors: BrandColor[] }) => {
      const before = draftOf(kit, [])
      const missing = missingIn(kit, colors).map((color) => ({ ...color, id: crypto.randomUUID() }))
      const gone = new Set(missing.length > 0 ? [] : colors.map(lookOf))
      const after = [...before.colors.filter((color) => !gone.has(lookOf(color))), ...missing]
      await changeBrandKit(workspaceId, { id: kit.id, edits: kitEdits(before, { ...before, colors: after }) })
      await Promise.all(kitLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
    },
  })
  return { kits, holds: (kit: BrandKit, colors: BrandColor[]) => missingIn(kit, colors).length === 0, toggle }
}
