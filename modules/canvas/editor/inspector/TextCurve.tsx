import { useTranslation } from '~/packages/core/languages/useTranslation'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { fittedText } from '~/shared/drawing/elements/text/fittedText'
import { fitTexts } from '~/modules/canvas/text/setTextLook'
import { type TextPathKind, textPathKinds } from '~/shared/drawing/elements/text/textPath'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { type Text, text } from '~/packages/core/text'
import { Select } from '~/shared/ui/Select'
import { Slider } from '~/shared/ui/Slider'

const names: Record<TextPathKind, Text> = {
  'arc-up': text('editor:curve.arcUp', 'Arc upwards'),
  'arc-down': text('editor:curve.arcDown', 'Arc downwards'),
  circle: text('editor:curve.circle', 'Circle'),
  wave: text('editor:curve.wave', 'Wave'),
  custom: text('editor:curve.custom', 'Along “{{name}}”'),
}
const drawn = textPathKinds.filter((kind) => kind !== 'custom')
const label = text('editor:history.curve', 'Curve of the text')

/** Smaller where the words would run beyond the end of the curve. */
function onCurve(element: CanvasElement, curve: ElementPatch): ElementPatch {
  return { ...curve, ...fittedText({ ...element, ...curve }, true) }
}

/** How much room a curve needs above and below its words, as a share of their width. */
const heights: Record<string, number> = { circle: 1, wave: 0.25 }

function bend(element: CanvasElement, kind: TextPathKind): ElementPatch {
  const { width = 0, fontSize = 16, textPathCurvature = 0 } = element
  const height = Math.round(Math.max(fontSize * 1.5, width * (heights[kind] ?? 0.4)))
  return onCurve(element, { textPath: kind, textPathData: undefined, textPathCurvature, autoHeight: false, height })
}

/** Bends a text: to one of the known curves, or along a path that was drawn on the page. */
export function TextCurve({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design } = editor
  const [first] = elements
  const fields: ElementPatch = { textPath: undefined, height: 0 }
  // Read with each choice: to follow the page would draw this anew with each letter.
  const paths = (design.store.page(design.state.get().pageId)?.elements ?? []).filter(
    ({ svgPathData, pathNodes }) => svgPathData && pathNodes,
  )

  function choose(value: string): void {
    const ids = changeableIds(design, elements, fields)
    // Where it lies now: it may have been moved since this was drawn.
    const path = paths.some(({ id }) => id === value) ? design.store.find(value) : undefined
    if (value === 'custom') return
    const patch = (element: CanvasElement): ElementPatch => {
      if (path) {
        const { x, y, width, height, rotation, svgPathData } = path
        const place = { x, y, width, height, rotation, autoHeight: false }
        return onCurve(element, { ...place, textPath: 'custom', textPathData: svgPathData })
      }
      const kind = textPathKinds.find((each) => each === value)
      if (kind) return bend(element, kind)
      return { textPath: undefined, textPathData: undefined, textPathCurvature: undefined, autoHeight: undefined }
    }
    design.settle()
    design.runLive(updateElements(design.store, design.state.get().pageId, ids, patch, label))
    requestAnimationFrame(() => {
      fitTexts(editor, ids)
      design.settle()
    })
  }

  const isOwn = first?.textPath === 'custom'
  // The path may be gone by now, or the text of another size.
  const ownPath = paths.find(({ svgPathData }) => svgPathData === first?.textPathData)?.id ?? 'custom'
  const isBent = !!first?.textPath && !isOwn
  return (
    <div data-property={t('curve.title', 'Curve')} className="grid grid-cols-2 gap-2">
      <Select
        hideLabel
        inset
        size="sm"
        label={t('curve.title', 'Curve')}
        disabled={!canChangeAny(design, elements, fields)}
        options={[
          { value: 'none', label: t('curve.none', 'Straight') },
          ...drawn.map((kind) => ({ value: kind, label: t(names[kind].key, names[kind].english) })),
          ...paths.map(({ id, name = 'Path' }) => {
            return { value: id, label: t(names.custom.key, names.custom.english, { name }) }
          }),
          ...(isOwn && ownPath === 'custom' ? [{ value: ownPath, label: t('curve.own', 'A path of its own') }] : []),
        ]}
        value={isOwn ? ownPath : (first?.textPath ?? 'none')}
        onChange={choose}
      />
      {isBent && (
        <div className="col-span-2">
          <Slider
            size="sm"
            label={t('curve.bend', 'Bend')}
            min={-100}
            max={100}
            unit="%"
            value={first.textPathCurvature ?? 0}
            onChange={(textPathCurvature) => {
              const ids = changeableIds(design, elements, fields)
              design.runLive(updateElements(design.store, design.state.get().pageId, ids, { textPathCurvature }, label))
            }}
            onCommit={() => {
              fitTexts(editor, changeableIds(design, elements, fields))
              design.settle()
            }}
          />
        </div>
      )}
    </div>
  )
}
