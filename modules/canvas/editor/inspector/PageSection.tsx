/*
 * Shows the settings of the current page: its size, its background, its guides and the colours of
 * the design. Sizes are stored in whole pixels and shown in the unit of the rulers, so perUnit is
 * used both to show a length and to turn a typed one back. Typing runs live changes through
 * resize, and design.settle ends them on commit. An open canvas gets the colours alone, and a
 * design that is read-only loses the resize button and the section for header and footer.
 */
import { Scaling } from 'lucide-react'
import { lengthIn } from '~/packages/core/documents/pageUnits'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { updatePage } from '~/modules/canvas/commands/pages'
import { computeVideoClipStats } from '~/modules/canvas/document/videoClips'
import { useCanvasEditor, useCurrentPage } from '~/modules/canvas/editor/CanvasEditorContext'
import { describeCanvasFormat } from '~/modules/canvas/document/canvasFormat'
import { pixelsPerUnit } from '~/modules/canvas/document/rulerUnits'
import { useRulers } from '~/modules/canvas/editor/useRulers'
import { Button } from '~/shared/ui/Button'
import { NumberField } from '~/shared/ui/NumberField'
import { BackgroundOfPage } from './BackgroundOfPage'
import { ColorsSection } from './ColorsSection'
import { GuidesSection } from './GuidesSection'
import { HeaderFooterSection } from './HeaderFooterSection'
import { InspectorSection } from './InspectorSection'

/**
 * The limit is in pixels and is divided by perUnit for the field: with 96 pixels to a unit, the
 * highest number is 208.
 */
const largest = 20_000

function VideoLength() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const stats = computeVideoClipStats(design.store.pages.get())
  // Without stats there is no length to tell, so the whole line is left out.
  if (!stats) return null
  const minutes = Math.floor(stats.effectiveDuration / 60)
  const seconds = String(Math.round(stats.effectiveDuration % 60)).padStart(2, '0')
  return (
    <p className="flex justify-between text-sm">
      <span className="text-muted-foreground">{t('page.videos', 'Length of all videos')}</span>
      <span className="tnum">{`${minutes}:${seconds}`}</span>
    </p>
  )
}

/** What is there to set while nothing is chosen. */
export function PageSection() {
  const { t } = useTranslation('editor')
  const { design, designPermissions, isOpenCanvas } = useCanvasEditor()
  const page = useCurrentPage()
  const { unit, pxPerInch } = useRulers(design)
  // This check and the next come after the hooks, as React needs the same hooks in the same order
  // on each render.
  if (!page) return null
  // It has neither a size nor an edge.
  if (isOpenCanvas) return <ColorsSection />
  const { id, width, height } = page
  // The format is found from the stored pixels, so it does not depend on the unit that the fields
  // show.
  const format = describeCanvasFormat(width, height)
  const perUnit = pixelsPerUnit(unit, pxPerInch)
  // Finer units need fewer decimals. The rounding is for show only: the stored pixels change when
  // a number is entered, not when the unit does.
  const decimals = { px: 0, mm: 1, cm: 2, in: 2 }[unit]
  // Takes one side at a time and leaves the other out of the patch. The fields hand over whole
  // pixels of at least 1: with 3.78 pixels to a millimetre, 210 becomes 794. An empty field or a
  // zero does not get here.
  function resize(size: { width?: number; height?: number }): void {
    const metadata = design.metadata.get()
    // A page of any size stays one for paper once it was measured as such.
    const isNew = unit !== 'px' && metadata.source_px_per_inch === undefined
    // Written before the size changes, and only while the design has no density yet. Sizes typed
    // in pixels leave it unset, and a density that is already there is kept.
    if (isNew) design.setMetadata({ ...metadata, source_px_per_inch: pxPerInch }, false)
    // Runs live for each number that comes in; the fields call design.settle once the entry is
    // done.
    design.runLive(updatePage(id, size))
  }
  // The upper limit is rounded down, so that the largest whole number in any unit still fits
  // within the pixels allowed.
  return (
    <>
      <InspectorSection title={t('page.title', 'Page')}>
        <div className="grid grid-cols-2 gap-2">
          {(['width', 'height'] as const).map((side) => (
            <NumberField
              key={side}
              inset
              label={side === 'width' ? t('widthMark', 'W') : t('heightMark', 'H')}
              min={1}
              max={Math.floor(largest / perUnit)}
              decimals={decimals}
              unit={unit === 'px' ? undefined : ` ${unit}`}
              disabled={!designPermissions.canChangeCanvasSize}
              value={Number(lengthIn(side === 'width' ? width : height, perUnit).toFixed(decimals))}
              onChange={(value) => value && resize({ [side]: Math.max(1, Math.round(value * perUnit)) })}
              onCommit={design.settle}
            />
          ))}
        </div>
        <p className="text-xs text-muted-foreground">{t(format.key, format.english, format.values)}</p>
        {!design.isReadOnly && (
          <Button
            size="sm"
            variant="soft"
            icon={Scaling}
            disabled={!designPermissions.canChangeCanvasSize}
            onClick={() => design.update({ isResizing: true })}
          >
            {t('resize.title', 'Resize')}
          </Button>
        )}
        <VideoLength />
      </InspectorSection>
      <InspectorSection title={t('page.background', 'Background')}>
        <BackgroundOfPage page={page} />
      </InspectorSection>
      {!design.isReadOnly && (
        <>
          <HeaderFooterSection />
        </>
      )}
      <GuidesSection />
      <ColorsSection />
    </>
  )
}
