import { ImageUp, Minus, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement, ElementPatch, Paint } from '~/shared/drawing/page/element'
import { takeCombination } from '~/modules/canvas/commands/takeCombination'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTextLook } from '~/modules/canvas/text/useTextLook'
import { firstColor } from '~/modules/canvas/tools/brush'
import { ValueMenu } from '~/modules/canvas/values/ValueMenu'
import { FillSwatches } from '~/shared/drawing/fill/FillSwatches'
import { FillTypeSelector } from '~/shared/drawing/fill/FillTypeSelector'
import { type FillType, fillToPaint, readFill, withFillType } from '~/shared/drawing/paint/fillValue'
import { EyeDropperButton } from '~/shared/ui/EyeDropperButton'
import { IconButton } from '~/shared/ui/IconButton'
import { ElementColor } from './ElementColor'
import { GradientFields } from './GradientFields'
import { InspectorSection } from './InspectorSection'
import { ListedColors } from './ListedColors'
import { PictureFillFields } from './PictureFillFields'
import { fitsKinds } from './sectionKinds'
import { TextContrast } from './TextContrast'
import { usedColors } from './usedColors'
import { listedColors } from '~/modules/canvas/editor/permissions/listedColors'
import { sharedValue, useElementChange } from './useElementChange'
import { useFillWithPicture } from './useFillWithPicture'

const quickColors = 14
const none: CanvasElement[] = []
const takesPicture = fitsKinds('pictureFill')
const noPicture: ElementPatch = { imageSrc: undefined, imageStorageKey: undefined, src: undefined }
const hasPicture = ({ imageSrc, imageStorageKey, src }: CanvasElement) => !!(imageSrc || imageStorageKey || src)
const hasFill = (element: CanvasElement) =>
  (!!element.fill && element.fill !== 'transparent') || (takesPicture([element]) && hasPicture(element))

const kindOf = (element: CanvasElement): FillType | 'picture' =>
  takesPicture([element]) && hasPicture(element) ? 'picture' : readFill(element.fill).type

export function FillSection({ elements }: { elements: CanvasElement[] }) {
  const { designPermissions } = useCanvasEditor()
  const listed = listedColors(elements, designPermissions)
  return listed ? <ListedColors elements={elements} colors={listed} /> : <AnyFill elements={elements} />
}

function AnyFill({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { store, state } = editor.design
  const { canChange, change } = useElementChange(elements, { fill: '' })
  const choosePicture = useFillWithPicture(elements)
  const canTakePicture = takesPicture(elements)
  const isText = elements.some(({ type }) => type === 'text')
  const look = useTextLook(isText ? elements : none)
  const only = elements.length === 1 ? elements[0] : undefined
  const paint = (next: (element: CanvasElement) => Paint) =>
    change((element) => ({ fill: next(element), ...(canTakePicture && hasPicture(element) && noPicture) }))
  const isFilled = elements.some(hasFill)
  const kind = sharedValue(elements, kindOf)
  const fill = sharedValue(elements, (element) => element.fill)
  const colors = usedColors(store.pages.get()).slice(0, quickColors)
  const toggle = isFilled ? (
    <IconButton
      size="sm"
      icon={Minus}
      label={t('fill.remove', 'Remove fill')}
      onClick={() => paint(() => 'transparent')}
    />
  ) : (
    <IconButton
      size="sm"
      icon={Plus}
      label={t('fill.add', 'Add fill')}
      onClick={() => paint(() => colors[0] ?? firstColor(state.get()))}
    />
  )
  return (
    <InspectorSection
      title={t('fill.title', 'Fill')}
      actions={
        canChange && (
          <>
            <ValueMenu elements={elements} slot="fill" />
            {!isText && toggle}
          </>
        )
      }
    >
      {isFilled && (
        <>
          <div className="flex items-center">
            <FillTypeSelector
              value={kind === 'picture' ? undefined : kind}
              disabled={!canChange}
              onChange={(type) => paint((element) => fillToPaint(withFillType(readFill(element.fill), type)))}
            />
            {canTakePicture && (
              <IconButton
                size="sm"
                icon={ImageUp}
                label={t('fill.picture', 'Image')}
                aria-pressed={kind === 'picture'}
                disabled={!canChange}
                onClick={choosePicture}
              />
            )}
          </div>
          {kind === 'picture' && <PictureFillFields elements={elements} onChoose={choosePicture} />}
          {kind && kind !== 'picture' && kind !== 'solid' && <GradientFields elements={elements} />}
          {(kind === 'solid' || !kind) && (
            <div className="flex items-center gap-1">
              <div className="min-w-0 flex-1">
                <ElementColor
                  label={t('fill.color', 'Fill color')}
                  elements={elements}
                  read={(element) => element.fill}
                  shown={isText ? { color: look.mixed.has('fill') ? undefined : look.fill } : undefined}
                  write={(color) => ({ fill: color })}
                />
              </div>
              <EyeDropperButton disabled={!canChange} onColorPick={(color) => paint(() => color)} />
            </div>
          )}
          {isText && only && kind === 'solid' && (
            <TextContrast
              element={only}
              color={look.mixed.has('fill') ? undefined : look.fill}
              onChange={canChange ? (color) => paint(() => color) : undefined}
            />
          )}
        </>
      )}
      {canChange && kind !== 'picture' && (
        <FillSwatches
          workspaceId={editor.effectiveWorkspaceId}
          used={colors}
          value={typeof fill === 'string' ? fill.toLowerCase() : undefined}
          onPick={(next) => paint(() => fillToPaint(next))}
          onCombination={(taken) => editor.design.run(takeCombination(editor.design, taken))}
        />
      )}
    </InspectorSection>
  )
}
