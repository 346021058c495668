/*
 * Offers the button that puts a typeface into a brand kit or takes it out again. The same test
 * tells the button which kits hold the typeface and decides which of the two edits is sent.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { brandFontsOf } from '~/packages/core/brand/brandKitEdits'
import { KitButton } from '~/modules/brand/hub/details/KitButton'
import { kitLists } from '~/modules/brand/hub/kit/kitLists'
import type { BrandKit } from '~/shared/brand/brandKits'
import { changeBrandKit } from '~/shared/brand/brandKitsData'

export function FontInKit({ family }: { family: string }) {
  const { t } = useTranslation('brand')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  // Case is ignored, so "Open Sans" is found in a kit that lists "open sans", and is not added a
  // second time.
  const isIn = ({ fonts }: BrandKit) =>
    brandFontsOf(fonts).some((font) => font.family.toLowerCase() === family.toLowerCase())
  const change = useMutation({
    meta: { failureTitle: t('kit.notSaved', 'The kit could not be saved') },
    mutationFn: async (kit: BrandKit) => {
      const edit = isIn(kit)
        ? ({ action: 'remove_font', targetName: family } as const)
        : ({ action: 'add_font', fontFamily: family, fontRole: t('kit.text', 'Text') } as const)
      await changeBrandKit(workspaceId, { id: kit.id, edits: [edit] })
      // Awaited so that the button stays busy until the lists are fresh; otherwise it could still
      // show the former state and invite a second press.
      await Promise.all(kitLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
    },
  })
  return <KitButton size="sm" isBusy={change.isPending} holds={isIn} onToggle={(kit) => change.mutate(kit)} />
}
