/*
 * Lists the blocks saved in the workspace as small previews, each of which can be inserted or
 * deleted. A click puts a copy in the middle of the visible part of the page. Deleting goes
 * through a mutation that then marks the list as outdated, so what is shown comes from the query
 * and not from a list kept here.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { deleteSavedBlock, type SavedBlock, savedBlocksQuery } from '~/modules/canvas/blocks/savedBlocksData'
import { copyElements } from '~/modules/canvas/commands/copyElements'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { StaticPageView } from '~/shared/drawing/page/StaticPageView'
import { ContextMenu } from '~/shared/ui/ContextMenu'

/** Blocks that colleagues saved, to be put on the page again. */
export function SavedBlocks() {
  const { t } = useTranslation('editor')
  const { effectiveWorkspaceId, addElements, middleInView } = useCanvasEditor()
  const queryClient = useQueryClient()
  const blocks = useQuery(savedBlocksQuery(effectiveWorkspaceId))
  const remove = useMutation({
    mutationFn: deleteSavedBlock,
    // This key has to match the start of the one in savedBlocksQuery; otherwise the deleted block
    // would stay in the list.
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['saved-blocks', effectiveWorkspaceId] }),
  })
  // Covers loading, a failure without data and an empty list alike: the heading goes too. It has
  // to follow the hooks above.
  if (!blocks.data?.length) return null
  const insert = ({ elements, width, height }: SavedBlock) => {
    // The middle is turned into the block's upper left corner, in whole numbers. For a middle of
    // 500, 400 and a block of 301 by 200 that is 349.5, rounded to 350, and 300.
    const { x, y } = middleInView()
    addElements(copyElements(elements, { x: Math.round(x - width / 2), y: Math.round(y - height / 2) }).elements)
  }
  return (
    <section className="pt-4">
      <h3 className="pb-2 text-xs font-medium text-subtle-foreground">{t('reuse.list', 'Saved blocks')}</h3>
      <ul className="grid grid-cols-2 gap-2.5">
        {blocks.data.map((block) => (
          <li key={block.id}>
            <ContextMenu
              entries={[
                {
                  label: t('reuse.delete', 'Delete'),
                  icon: Trash2,
                  danger: true,
                  // The block is not taken out ahead of the answer; it disappears once the list
                  // has been fetched again.
                  onSelect: () => remove.mutate(block.id),
                },
              ]}
            >
              <button type="button" onClick={() => insert(block)} className="grid w-full gap-1 text-start">
                <span className="flex aspect-square items-center overflow-hidden rounded-sm bg-card p-2 ring-1 ring-foreground/10 hover:ring-2 hover:ring-primary">
                  <StaticPageView
                    elements={block.elements}
                    canvasWidth={block.width}
                    canvasHeight={block.height}
                    background={{ color: 'transparent' }}
                  />
                </span>
                <span className="truncate text-xs text-muted-foreground">{block.name}</span>
              </button>
            </ContextMenu>
          </li>
        ))}
      </ul>
    </section>
  )
}
