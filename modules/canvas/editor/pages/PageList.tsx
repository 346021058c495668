/*
 * Shows the pages as a row or as a grid in groups, and lets one drag, rename and add them. The
 * stored order is drawn until a drag begins; from then on a local list of ids takes its place, and
 * the store is written only once, when the page is dropped. Cards report back through callbacks,
 * and the rename dialog lives here, outside them.
 */
import { move } from '@dnd-kit/helpers'
import { DragOverlay } from '@dnd-kit/react'
import { Plus } from 'lucide-react'
import { Fragment, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { groupPagesByFigmaPage, ownGroup } from '~/modules/canvas/document/pageGroups'
import { useObservable } from '~/shared/editor/observable'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { Dialog } from '~/shared/ui/Dialog'
import { DragArea } from '~/shared/ui/DragArea'
import { TextField } from '~/shared/ui/TextField'
import { PageCard } from './PageCard'
import { PageDragPreview, thumbnailHeight } from './PageDragPreview'

function RenameDialog({ page, onClose }: { page: DesignPage; onClose: () => void }) {
  const { t } = useTranslation('editor')
  const { handleRenamePage } = useCanvasEditor()
  // Taken from the page only when the dialog is mounted, so a name changed elsewhere meanwhile
  // does not overwrite what is being typed.
  const [name, setName] = useState(page.name)
  const rename = () => {
    handleRenamePage(page.id, name)
    onClose()
  }
  return (
    <Dialog
      size="sm"
      title={t('pages.renameTitle', 'Rename page')}
      onClose={onClose}
      action={{ label: t('pages.rename', 'Rename'), onClick: rename, disabled: !name.trim() }}
    >
      <TextField label={t('pages.name', 'Name')} value={name} onChange={setName} />
    </Dialog>
  )
}

function CarriedPage({ page, width }: { page: DesignPage; width: number }) {
  // The smaller ratio wins, so the whole page fits. At a width of 112, a page of 1920 × 1080 gets
  // about 0.058 and is 112 × 63; one of 1080 × 1080 gets about 0.078 and is 84 × 84.
  const pageScale = Math.min(width / page.width, thumbnailHeight / page.height)
  return <PageDragPreview page={page} thumbW={width} pageScale={pageScale} />
}

/** The pages in their order, to be opened, moved and added to: in a row, or below each other in their groups. */
export function PageList({ isPanel = false }: { isPanel?: boolean }) {
  const { t } = useTranslation('editor')
  const { design, designPermissions, handleSelectPage, handleAddPage, handleReorderPages } = useCanvasEditor()
  const pages = useObservable(design.store.pages)
  // The ids in the order shown during a drag. Undefined means that nothing is being dragged and
  // the order of the store holds.
  const [dragged, setDragged] = useState<string[]>()
  const [renamed, setRenamed] = useState<DesignPage>()
  const ids = dragged ?? pages.map(({ id }) => id)
  const pageOf = (id: string) => pages.find((each) => each.id === id)
  // An id whose page has gone, perhaps during a drag, yields an empty list and so drops out.
  const inOrder = ids.flatMap((id) => pageOf(id) ?? [])
  // The row is a single group with all ids, and a single group gets no heading. Only the panel
  // asks for groups.
  const groups = isPanel ? groupPagesByFigmaPage(inOrder) : [{ id: ownGroup, name: '', pageIds: ids }]
  const addWords = t('pages.add', 'Add page')
  // The button for adding takes the proportions of the last page, or is square when there is none.
  const last = inOrder.at(-1)
  return (
    <DragArea
      onDragOver={(event) => setDragged((before) => move(before ?? pages.map(({ id }) => id), event))}
      onDragEnd={({ canceled, operation }) => {
        // With a, b, c and a dropped at the end, `dragged` is b, c, a and the handler gets a with
        // index 2. A cancelled drag, or one that never passed over anything, writes nothing.
        // Clearing the local list afterwards brings back the order of the store in either case.
        const id = String(operation.source?.id ?? '')
        if (!canceled && dragged) handleReorderPages(id, dragged.indexOf(id))
        setDragged(undefined)
      }}
    >
      {groups.map(({ id: groupId, name, pageIds }, place) => (
        <Fragment key={groupId}>
          {groups.length > 1 && (
            <h3 className="truncate pt-1 pb-2 text-xs font-medium text-muted-foreground">
              {groupId === ownGroup ? t('pages.ownGroup', 'This design') : name}
            </h3>
          )}
          <ol
            className={
              isPanel
                ? 'grid grid-cols-2 items-start gap-x-3 gap-y-4 p-1 pb-5'
                : 'flex gap-3 overflow-x-auto p-3 [&>li]:w-28 [&>li]:shrink-0'
            }
          >
            {pageIds.map((id) => {
              // The card's index is looked up in `ids`, not in the group, so numbers run on from
              // one group to the next.
              const page = pageOf(id)
              return (
                page && (
                  <li key={id}>
                    <PageCard
                      page={page}
                      index={ids.indexOf(id)}
                      count={pages.length}
                      onRename={() => setRenamed(page)}
                      onOpen={() => handleSelectPage(id)}
                    />
                  </li>
                )
              )
            })}
            {designPermissions.canAddPage && place === groups.length - 1 && (
              <li>
                <button
                  type="button"
                  aria-label={addWords}
                  title={addWords}
                  onClick={handleAddPage}
                  style={{ aspectRatio: last ? `${last.width} / ${last.height}` : 1 }}
                  className="flex w-full items-center justify-center rounded-sm border border-dashed text-muted-foreground hover:bg-hover hover:text-foreground"
                >
                  <Plus size={20} aria-hidden />
                </button>
              </li>
            )}
          </ol>
        </Fragment>
      ))}
      <DragOverlay dropAnimation={null}>
        {({ id, element }) => {
          // The width is that of the dragged element, so the preview is as wide as its card;
          // without an element it is 0.
          const page = pageOf(String(id))
          return page && <CarriedPage page={page} width={element?.clientWidth ?? 0} />
        }}
      </DragOverlay>
      {renamed && <RenameDialog page={renamed} onClose={() => setRenamed(undefined)} />}
    </DragArea>
  )
}
