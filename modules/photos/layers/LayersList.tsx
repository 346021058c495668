/*
 * Shows the layers panel: a header with ways to add layers, the blend fields, and the tree of
 * rows. The photo's layers become panel rows, which are flattened to those not hidden in a folded
 * group, and a virtualizer renders the ones near the visible part. That flat order is shared:
 * range choice, arrow keys and scrolling all count in its indexes. The choice lives in the photo,
 * while folding is state of this component.
 */
import { useVirtualizer } from '@tanstack/react-virtual'
import { FolderPlus, Plus } from 'lucide-react'
import { type KeyboardEvent, useEffect, useMemo, useRef, useState } from 'react'
import { addLayers, reorder } from '~/modules/photos/document/layerCommands'
import { addAdjustment as addAdjustmentTo } from '~/modules/photos/adjust/addAdjustment'
import { adjustmentEntries } from '~/modules/photos/adjust/adjustmentCatalogue'
import type { AdjustmentKind } from '~/modules/photos/model/adjustments'
import { clearPixel } from '~/modules/photos/model/painted'
import { newLayer } from '~/modules/photos/model/photoLayer'
import { colorLayer } from '~/modules/photos/document/colorLayer'
import { type LayerPanelRow, toLayerPanelRows } from '~/modules/photos/model/layerRows'
import { pathTo } from '~/modules/photos/model/layerTree'
import { pictureTypes } from '~/modules/photos/pixels/readPicture'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTakeFiles } from '~/modules/photos/stage/PhotoStage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { chooseFiles } from '~/shared/files/chooseFile'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { BlendFields } from './BlendFields'
import { LayerRow, type RowActions } from './LayerRow'
import { useLayerActions } from './useLayerActions'

type ShownRow = { row: LayerPanelRow; depth: number }

/**
 * Flattens the tree in the order it is drawn. A group A holding B, followed by C, gives A at depth
 * 0, B at 1 and C at 0. With A folded, B drops out and A stays, so it can be unfolded again.
 */
const rowsIn = (rows: LayerPanelRow[], folded: ReadonlySet<string>, depth = 0): ShownRow[] =>
  rows.flatMap((row) => [
    { row, depth },
    ...(row.children && !folded.has(row.id) ? rowsIn(row.children, folded, depth + 1) : []),
  ])

/**
 * Must match the `h-10` of `LayerRow`: rows are positioned by this number and not measured, so a
 * difference would make them overlap or gap.
 */
const rowHeight = 40

/**
 * Adds what depends on the shown rows to the general layer actions. The photo's content and choice
 * are read at the moment of each call.
 */
function useRowActions(rows: ShownRow[], fold: (id: string) => void): RowActions {
  const { photo, entered, painter, missing, tab, section, run } = usePhotoEditor()
  const actions = useLayerActions()
  return {
    ...actions,
    fold,
    choose(id, { shiftKey, metaKey, ctrlKey }) {
      const { chosen, content } = photo
      const now = chosen.get()
      // A set keeps the order of insertion, so its first id is the anchor of a range. With nothing
      // chosen, the clicked layer is its own anchor.
      const [first = id] = now
      // The last but one on the path is the group around the layer; at the top level there is none
      // and `entered` becomes undefined.
      entered.set(pathTo(content.get().layers, id).at(-2)?.id)
      if (shiftKey) {
        // An anchor hidden in a folded group is not among the rows and gives -1.
        const places = [first, id].map((one) => rows.findIndex(({ row }) => row.id === one))
        const [from, to] = [Math.min(...places), Math.max(...places)]
        // The anchor goes in first so that the next shift-click measures from it again: anchor at
        // 5, click on 2 chooses rows 2 to 5 and still starts from 5. `Math.max` matters for a
        // hidden anchor, since a slice from -1 would count from the end; the range then begins at
        // the top row.
        chosen.set(new Set([first, ...rows.slice(Math.max(0, from), to + 1).map(({ row }) => row.id)]))
      } else if (metaKey || ctrlKey) {
        // Works on a copy, so the set others may be holding stays as it was.
        const next = new Set(now)
        // `delete` gives false when the id was not there, which makes these few words a toggle.
        if (!next.delete(id)) next.add(id)
        chosen.set(next)
      } else chosen.set(new Set([id]))
    },
    showPart(id, part) {
      photo.chosen.set(new Set([id]))
      // Adjustments have a tab of their own; the other marks open a section within the properties
      // tab.
      tab.set(part === 'adjust' ? 'adjust' : 'properties')
      if (part !== 'adjust') section.set(part)
    },
    drop: (place) => run(reorder(photo.content.get(), photo.chosen.get(), place)),
    retry() {
      // Clears the marks first, so rows drop their error while the painter tries again.
      missing.set(new Set())
      painter.get()?.retry()
    },
  }
}

/** All layers, the topmost first. */
export function LayersList() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { photo, missing, colors, tab, run } = editor
  const { layers } = useObservable(photo.content)
  const chosen = useObservable(photo.chosen)
  const absent = useObservable(missing)
  const takeFiles = useTakeFiles()
  const scroller = useRef<HTMLDivElement>(null)
  const [folded, setFolded] = useState<ReadonlySet<string>>(new Set())
  // Split in two steps, so folding a group filters the rows anew without rebuilding them from the
  // layers.
  const all = useMemo(() => toLayerPanelRows(layers), [layers])
  const rows = useMemo(() => rowsIn(all, folded), [all, folded])
  const fold = (id: string) => {
    const next = new Set(folded)
    if (!next.delete(id)) next.add(id)
    setFolded(next)
  }
  const actions = useRowActions(rows, fold)
  const [first] = chosen
  // Is -1 when nothing is chosen or the first chosen layer sits in a folded group. The top row
  // then takes the tab stop, so the list stays reachable by keyboard.
  const at = rows.findIndex(({ row }) => row.id === first)
  // oxlint-disable-next-line react/incompatible-library -- nothing of the list is kept between drawings
  const list = useVirtualizer({
    count: rows.length,
    estimateSize: () => rowHeight,
    getScrollElement: () => scroller.current,
    overscan: 6,
  })
  // Brings the first chosen row into view, also when it was chosen outside this list. 'auto'
  // leaves the scroll alone if the row can be seen already.
  useEffect(() => {
    if (at >= 0) list.scrollToIndex(at, { align: 'auto' })
  }, [at, list])

  const press = (event: KeyboardEvent) => {
    // Undefined for other keys, which sends them on to the folding test.
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    // Right opens a folded group and Left folds an open one; in the opposite state the key falls
    // through to the return.
    const here = rows[at]?.row
    if (step) {
      // Clamped to the list: from -1, both arrows land on row 0. An empty list gives index -1,
      // hence no row.
      const next = rows[Math.min(rows.length - 1, Math.max(0, at + step))]
      if (next) actions.choose(next.row.id, { shiftKey: false, metaKey: false, ctrlKey: false })
      // Waits a frame, because the newly chosen row must be rendered with its new `aria-selected`
      // before it can be found and focused.
      requestAnimationFrame(() => scroller.current?.querySelector<HTMLElement>('[aria-selected="true"]')?.focus())
    } else if (here?.children && event.key === (folded.has(here.id) ? 'ArrowRight' : 'ArrowLeft')) fold(here.id)
    else return
    // Reached just by keys handled here, so others keep their usual effect.
    event.preventDefault()
    event.stopPropagation()
  }
  const addColor = () =>
    void colorLayer(photo, colors.get().front).then((layer) => run(addLayers(photo.content.get(), [layer], first)))
  const addEmpty = () => {
    const { width, height } = photo.content.get()
    const bounds = { x: 0, y: 0, width, height }
    run(addLayers(photo.content.get(), [newLayer(t('paint.layer', 'Paint'), bounds, { src: clearPixel })], first))
  }
  const addAdjustment = (kind: AdjustmentKind, name: string) => {
    void addAdjustmentTo(editor, kind, name, first)
    tab.set('adjust')
  }
  const addField = () => {
    const { width, height } = photo.content.get()
    // Centered at half the photo's size: 1200 by 800 gives a frame of 600 by 400 at 300, 200.
    const bounds = { x: width / 4, y: height / 4, width: width / 2, height: height / 2 }
    run(addLayers(photo.content.get(), [newLayer(t('addField', 'Image frame'), bounds, { isField: true })], first))
  }
  return (
    <section aria-label={t('layers', 'Layers')} className="flex min-h-0 flex-1 flex-col">
      <div className="flex h-11 shrink-0 items-center gap-1 ps-4 pe-3">
        <h2 className="text-sm font-semibold max-lg:sr-only">{t('layers', 'Layers')}</h2>
        <span className="tnum flex-1 text-sm text-subtle-foreground lg:ps-1">{rows.length}</span>
        {!photo.isReadOnly && (
          <>
            <IconButton
              size="sm"
              icon={FolderPlus}
              label={t('groupLayers', 'Group')}
              shortcut="⌘G"
              disabled={chosen.size === 0}
              onClick={actions.group}
            />
            <DropdownMenu
              align="end"
              trigger={<IconButton size="sm" icon={Plus} label={t('addLayer', 'Add layer')} />}
              entries={[
                {
                  label: t('addPicture', 'Image'),
                  onSelect: () => chooseFiles(pictureTypes, (files) => void takeFiles(files)),
                },
                { label: t('addEmpty', 'Empty layer'), onSelect: addEmpty },
                { label: t('addColor', 'Color'), onSelect: addColor },
                { label: t('addField', 'Image frame'), onSelect: addField },
                'line',
                {
                  label: t('addAdjustment', 'Adjustment'),
                  entries: adjustmentEntries.map(({ type, label, icon }) => ({
                    label: t(label.key, label.english),
                    icon,
                    onSelect: () => addAdjustment(type, t(label.key, label.english)),
                  })),
                },
              ]}
            />
          </>
        )}
      </div>
      <BlendFields />
      <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto">
        <div
          role="tree"
          tabIndex={-1}
          aria-multiselectable
          aria-label={t('layers', 'Layers')}
          onKeyDown={press}
          className="relative outline-none"
          style={{ height: list.getTotalSize() }}
        >
          {list.getVirtualItems().map(({ index, start }) => {
            const shown = rows[index]
            // The virtualizer's indexes may run past a list that has just become shorter.
            if (!shown) return null
            const { row, depth } = shown
            return (
              <div key={row.id} className="absolute inset-x-0 top-0" style={{ transform: `translateY(${start}px)` }}>
                <LayerRow
                  row={row}
                  depth={depth}
                  isOpen={!folded.has(row.id)}
                  isChosen={chosen.has(row.id)}
                  isFocusable={index === Math.max(at, 0)}
                  isMissing={row.thumbnail !== undefined && absent.has(row.thumbnail)}
                  isReadOnly={photo.isReadOnly}
                  actions={actions}
                />
              </div>
            )
          })}
        </div>
      </div>
    </section>
  )
}
