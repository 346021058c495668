import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { isPlace } from '~/modules/canvas/editor/elementOperations'
import { blockForPage } from '~/modules/canvas/blocks/blockForPage'
import type { SavedBlock } from '~/modules/canvas/blocks/savedBlocksData'
import { cloneBannerElements } from '~/modules/canvas/blocks/cloneBannerElements'
import { carry } from '~/shared/drawing/panels/carrying'
import { StaticPageView } from '~/shared/drawing/page/StaticPageView'
import { ContextMenu } from '~/shared/ui/ContextMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'

type Props = {
  blocks: SavedBlock[]
  /** They are offered by the platform, and nobody here has drawn them for a page. */
  isReadyMade?: boolean
  entriesOf?: (block: SavedBlock) => MenuEntry[]
}

/** Blocks as small pictures: a click puts one into the middle of what is in view, dragging says where. */
export function BlockTiles({ blocks, isReadyMade = false, entriesOf }: Props) {
  const { design, addTogether, placeNow } = useCanvasEditor()
  const add = (block: SavedBlock, place = placeNow()) => {
    const page = design.store.page(place.pageId)
    const elements = page ? blockForPage(block, page, isReadyMade) : block.elements
    return addTogether(cloneBannerElements(elements, block.id, block.name), place)
  }
  return blocks.map((block) => {
    const { id, name, elements, width, height } = block
    const entries = entriesOf?.(block) ?? []
    const tile = (
      <button
        type="button"
        draggable
        onDragStart={(event) => carry(event, (place) => add(block, isPlace(place) ? place : undefined))}
        onClick={() => add(block)}
        className="grid w-full gap-1 text-start"
      >
        <span className="flex aspect-4/3 items-center justify-center overflow-hidden rounded-md bg-white p-2 ring-1 ring-border hover:ring-2 hover:ring-primary">
          <span inert aria-hidden className="block w-full" style={{ maxWidth: `calc(${width / height} * 4.4rem)` }}>
            <StaticPageView
              elements={elements}
              canvasWidth={width}
              canvasHeight={height}
              background={{ color: 'transparent' }}
            />
          </span>
        </span>
        <span className="truncate pe-6 text-xs text-muted-foreground">{name}</span>
      </button>
    )
    return (
      <li key={id} className="group/block relative">
        {entries.length > 0 ? <ContextMenu entries={entries}>{tile}</ContextMenu> : tile}
        {entries.length > 0 && (
          <span className="absolute end-0 bottom-0 flex h-4 items-center opacity-0 group-focus-within/block:opacity-100 group-hover/block:opacity-100 pointer-coarse:opacity-100">
            <MoreMenu size="xs" name={name} entries={entries} />
          </span>
        )}
      </li>
    )
  })
}
