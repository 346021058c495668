/*
 * Shows a page as a picture with its number and name, and offers renaming, copying and deleting.
 * Copying and deleting go straight to the editor's handlers, while opening and renaming are left
 * to the parent through callbacks. The button is also the handle by which the page is dragged; the
 * parent keeps the order while that goes on.
 */
import { useSortable } from '@dnd-kit/react/sortable'
import { Copy, Ellipsis, Pencil, Trash2 } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { useCanvasEditor, useEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { classes } from '~/shared/ui/classes'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import { PagePicture } from './PagePicture'

/**
 * `index` counts from 0 and is the place in the order now shown, which during a drag can differ
 * from the stored one. `count` is the number of pages in the whole design, not in a group.
 */
type Props = { page: DesignPage; index: number; count: number; onRename: () => void; onOpen: () => void }

/** Drawn once the page is scrolled to: there may be hundreds. */
const LatePicture = (picture: ComponentProps<typeof PagePicture>) => (
  <div style={{ aspectRatio: `${picture.page.width} / ${picture.page.height}` }}>
    <WhenSeen className="size-full">{() => <PagePicture {...picture} />}</WhenSeen>
  </div>
)

/** One page to open, move and copy. */
export function PageCard({ page, index, count, onRename, onOpen }: Props) {
  const isOnly = count === 1
  const { t } = useTranslation('editor')
  const { handleDuplicatePage, handleDeletePage, designPermissions, isViewerRole } = useCanvasEditor()
  const isCurrent = useEditorState().pageId === page.id
  // The page id given here is what the parent gets back as the source of a drag, and by which it
  // finds the new place.
  const { ref, isDragging } = useSortable({
    id: page.id,
    index,
    disabled: !designPermissions.canReorderPages,
  })
  // Used both to recognise a name given automatically and to show the present number. "Page 4" on
  // the second card yields 4, equals `numbered(4)`, and so appears as "Page 2". "Intro" has no
  // digits, becomes NaN, matches nothing and is shown as it is.
  const numbered = (number: number) => t('pages.numbered', 'Page {{number}}', { number })
  // What nobody has named keeps the number with which it was added.
  const isNamed = page.name !== numbered(Number(/\d+/.exec(page.name)?.[0]))
  // One list for both the button menu and the context menu, so the two cannot drift apart. What is
  // not permitted stays visible but disabled.
  const entries = [
    { label: t('pages.rename', 'Rename'), icon: Pencil, disabled: !designPermissions.canAddPage, onSelect: onRename },
    {
      label: t('pages.duplicate', 'Duplicate'),
      icon: Copy,
      disabled: !designPermissions.canAddPage,
      onSelect: () => handleDuplicatePage(page.id),
    },
    'line' as const,
    {
      label: t('pages.delete', 'Delete'),
      icon: Trash2,
      danger: true,
      disabled: isOnly || !designPermissions.canDeletePage,
      // Disabled for the only page, in step with the handler, which refuses to remove the last
      // one.
      onSelect: () => handleDeletePage(page.id),
    },
  ]
  // The menu button lies beside the page button, not in it, since a button must not contain
  // another. It is hidden by opacity alone, so the keyboard can still reach it, and focus within
  // the card makes it appear.
  const card = (
    <div className="group/page relative">
      <button
        ref={ref}
        type="button"
        aria-current={isCurrent ? 'page' : undefined}
        onClick={onOpen}
        onKeyDown={(event) => event.key === 'Delete' && !isOnly && handleDeletePage(page.id)}
        className={classes('flex w-full flex-col gap-1.5 text-start', isDragging && 'opacity-40')}
      >
        <span
          className={classes(
            'block w-full overflow-hidden rounded-sm bg-card',
            isCurrent
              ? 'ring-2 ring-primary ring-offset-2 ring-offset-card'
              : 'ring-1 ring-foreground/10 hover:ring-foreground/30',
          )}
        >
          <LatePicture page={page} slideIndex={index} slideCount={count} />
        </span>
        <span className="flex gap-1.5 pe-6 text-xs text-muted-foreground">
          <span className="tnum">{index + 1}</span>
          <span className="truncate">{isNamed ? page.name : numbered(index + 1)}</span>
        </span>
      </button>
      {!isViewerRole && (
        <div className="absolute end-0 bottom-0 flex h-4 items-center opacity-0 group-focus-within/page:opacity-100 group-hover/page:opacity-100 pointer-coarse:opacity-100">
          <DropdownMenu
            entries={entries}
            trigger={
              <IconButton
                size="xs"
                icon={Ellipsis}
                label={t('pages.more', 'More for page {{number}}', { number: index + 1 })}
              />
            }
          />
        </div>
      )}
    </div>
  )
  // Viewers get neither menu: the one on the card is left out above, and the context menu is not
  // wrapped around it.
  return isViewerRole ? card : <ContextMenu entries={entries}>{card}</ContextMenu>
}
