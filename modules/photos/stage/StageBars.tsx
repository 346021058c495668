import { Columns3, Copy, CornerLeftDown, FolderPlus, ImagePlus, Minus, Plus, Scan, Trash2 } from 'lucide-react'
import { useLayerActions } from '~/modules/photos/layers/useLayerActions'
import { pictureTypes } from '~/modules/photos/pixels/readPicture'
import { useChosenLayers, useHasWords, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { chooseFiles } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { CropFields } from '~/modules/photos/crop/CropFields'
import { useTakeFiles } from './PhotoStage'
import { CombineMenu } from '~/modules/photos/paths/CombineMenu'
import { PenBar } from '~/modules/photos/pen/PenBar'
import { SelectionBar } from '~/modules/photos/selections/SelectionBar'
import { brushTools, selectionTools } from '~/modules/photos/tools/toolLayout'
import { BrushBar, PatternBar, SelectingBar } from './PixelBars'
import { FittingBar, MaskBar, ShapeBar } from './ToolBars'
import { zoomStep } from './view'

function Zoom() {
  const { t, i18n } = useTranslation('editor')
  const { view, zoomTo, fit } = usePhotoEditor()
  const { zoom } = useObservable(view)
  const percent = new Intl.NumberFormat(i18n.language, { style: 'percent' })
  return (
    <div className="absolute end-4 bottom-4 hidden items-center rounded-md border bg-card p-0.5 shadow-sm md:flex">
      <IconButton
        size="sm"
        icon={Minus}
        iconSize={14}
        label={t('zoom.out', 'Zoom out')}
        shortcut="⌘-"
        onClick={() => zoomTo(zoomStep(zoom, -1))}
      />
      <DropdownMenu
        side="top"
        align="center"
        entries={[
          { label: t('photos:fit', 'Whole photo'), shortcut: '⇧1', onSelect: fit },
          'line',
          ...[0.5, 1, 2].map((one) => ({ label: percent.format(one), onSelect: () => zoomTo(one) })),
        ]}
        trigger={
          <button type="button" className="tnum h-7 w-12 rounded-sm text-center text-xs hover:bg-hover">
            <span className="sr-only">{t('zoom.label', 'Zoom')} </span>
            {percent.format(zoom)}
          </button>
        }
      />
      <IconButton
        size="sm"
        icon={Plus}
        iconSize={14}
        label={t('zoom.in', 'Zoom in')}
        shortcut="⌘+"
        onClick={() => zoomTo(zoomStep(zoom, 1))}
      />
    </div>
  )
}

/** What matters most for the tool in hand. */
function ToolOptions() {
  const { t } = useTranslation('photos')
  const { photo, tool, writing, selection, zoomTo, fit } = usePhotoEditor()
  const current = useObservable(tool)
  const hasChosen = useObservable(photo.chosen).size > 0
  const { grids = [], snapMode } = useObservable(photo.content)
  const [layer, ...others] = useChosenLayers()
  const hasColumns = snapMode !== 'none' && grids.some(({ enabled, type }) => enabled && type !== 'row')
  const canFit = hasColumns && layer !== undefined && others.length === 0 && !layer.rotation && !layer.warpCorners
  const takeFiles = useTakeFiles()
  const actions = useLayerActions()
  const hasWords = useHasWords()
  const hasRoom = useMatchMedia('(min-width: 48rem)')
  const isWriting = useObservable(writing) !== undefined
  const hasSelection = useObservable(selection) !== undefined
  const isSelecting = selectionTools.has(current) || (hasSelection && current === 'move' && !hasChosen)
  const addPicture = {
    label: t('addPicture', 'Image'),
    icon: ImagePlus,
    run: () => chooseFiles(pictureTypes, (files) => void takeFiles(files)),
  }
  const choices = {
    chosen: [
      addPicture,
      { label: t('duplicate', 'Duplicate'), icon: Copy, run: actions.duplicate },
      { label: t('groupLayers', 'Group'), icon: FolderPlus, run: actions.group },
      { label: t('clip', 'Clip to layer below'), icon: CornerLeftDown, run: actions.toggleClip },
      ...(canFit ? [{ label: t('fitColumn', 'Fill column'), icon: Columns3, run: actions.fitColumn }] : []),
      { label: t('delete', 'Delete'), icon: Trash2, run: actions.remove },
    ],
    view: [
      { label: t('fit', 'Whole photo'), icon: Scan, run: fit },
      { label: t('realSize', 'Real size'), icon: Plus, run: () => zoomTo(1) },
    ],
    none: [addPicture],
  }
  const isView = current === 'hand' || current === 'zoom'
  const shown = choices[isView ? 'view' : hasChosen ? 'chosen' : 'none']
  if (photo.isReadOnly || current === 'eyedropper' || current === 'text' || isWriting) return null
  // On phones the fields of the crop have a sheet of their own.
  if (current === 'crop' && !hasRoom) return null
  const own =
    {
      crop: <CropFields />,
      shape: <ShapeBar />,
      mask: <MaskBar />,
      pen: <PenBar />,
      pattern: <PatternBar />,
      mockup: <FittingBar />,
    }[current as string] ?? (brushTools.has(current) ? <BrushBar /> : undefined)
  const selecting = hasSelection ? <SelectionBar /> : <SelectingBar />
  const bar = own ?? (isSelecting ? selecting : undefined)
  return (
    <div className="pointer-events-none absolute inset-x-0 bottom-4 flex justify-center px-4">
      <div
        role="toolbar"
        aria-label={t('options', 'Tool options')}
        className="on-ink pointer-events-auto flex items-center gap-0.5 rounded-lg p-1 shadow-md"
      >
        {bar ??
          shown.map(({ label, icon, run }) => (
            <span key={label} className="[&>button]:text-foreground">
              {hasWords || shown.length === 1 ? (
                <Button size="sm" variant="ghost" icon={icon} onClick={run}>
                  {label}
                </Button>
              ) : (
                <IconButton icon={icon} label={label} tooltipSide="top" onClick={run} />
              )}
            </span>
          ))}
        {!bar && shown === choices.chosen && (
          <span className="contents [&_button]:text-foreground">
            <CombineMenu hasWords={hasWords} />
          </span>
        )}
      </div>
    </div>
  )
}

export function StageBars() {
  const { photo } = usePhotoEditor()
  const { width, height } = useObservable(photo.content)
  return (
    <>
      <span className="tnum pointer-events-none absolute start-4 bottom-4 hidden h-8 items-center rounded-md border bg-card px-3 text-xs shadow-sm xl:flex">
        <bdi>
          {width} × {height}
        </bdi>
      </span>
      <ToolOptions />
      <Zoom />
    </>
  )
}
