import { AlignCenter, AlignLeft, AlignRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { fitTextToBox } from '~/modules/canvas/text/fitTextToBox'
import { FontMenu, MissingFont } from '~/modules/canvas/text/FontMenu'
import { weightOf } from '~/modules/canvas/text/fonts'
import { lineHeightInPixels, lineHeightLook, normalizeNoWrapText } from '~/modules/canvas/text/lineHeight'
import { setTextLook } from '~/modules/canvas/text/setTextLook'
import { setFontFamily } from '~/modules/canvas/text/textControls'
import { useTextLook } from '~/modules/canvas/text/useTextLook'
import { WeightField } from '~/shared/fonts/WeightField'
import { ValueMenu } from '~/modules/canvas/values/ValueMenu'
import { Button } from '~/shared/ui/Button'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { ElementNumber } from './ElementNumber'
import { InspectorSection } from './InspectorSection'
import { TextCurve } from './TextCurve'
import { TextHighlight } from './TextHighlight'
import { TextSource } from './TextSource'
import { TextStyles } from './TextStyles'

const boxOf = ({ textResize, autoHeight, noWrap }: CanvasElement) =>
  textResize === 'auto-width' || noWrap ? 'width' : autoHeight === false ? 'fixed' : 'height'
const boxes: Record<string, ElementPatch> = {
  width: { textResize: 'auto-width', autoHeight: undefined },
  height: { textResize: undefined, autoHeight: undefined },
  fixed: { textResize: undefined, autoHeight: false },
}

export function TextSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design } = editor
  const { data: brand } = useBrandFonts(editor.effectiveWorkspaceId)
  const look = useTextLook(elements)
  const [first] = elements
  const idsFor = (next: ElementPatch) => changeableIds(design, elements, next)
  const isOff = (next: ElementPatch) => !canChangeAny(design, elements, next)
  const set = (next: ElementPatch) => setTextLook(editor, idsFor(next), () => next)
  const shown = (key: 'fontSize' | 'lineHeight' | 'letterSpacing', unit = 1) =>
    look.mixed.has(key) ? null : Math.round(Number(look[key]) * unit * 10) / 10
  const weight = look.mixed.has('fontWeight') ? undefined : weightOf(look.fontWeight)
  const box = boxOf(first ?? { id: '', type: 'text' })
  return (
    <InspectorSection
      title={t('text.title', 'Text')}
      actions={
        first && (
          <>
            <TextSource element={first} />
            <ValueMenu elements={elements} slot="text" />
          </>
        )
      }
    >
      <TextStyles elements={elements} />
      <FontMenu
        value={look.familyName}
        isMixed={look.mixed.has('fontFamily')}
        disabled={isOff({ fontFamily: undefined })}
        className="flex h-7 w-full items-center gap-1 rounded-md bg-muted px-2 text-sm hover:bg-hover disabled:opacity-50 pointer-coarse:h-11"
        onChange={(family) => void setFontFamily(editor, idsFor({ fontFamily: family }), family, brand?.files ?? [])}
      />
      <MissingFont family={look.familyName} />
      <div className="grid grid-cols-2 gap-2">
        <WeightField
          inset
          disabled={isOff({ fontWeight: undefined })}
          family={look.familyName}
          value={weight}
          onChange={(fontWeight) => set({ fontWeight })}
        />
        <ElementNumber
          label={t('text.size', 'Size')}
          min={1}
          max={2000}
          decimals={1}
          elements={elements}
          read={({ fontSize = 16 }) => fontSize}
          shown={shown('fontSize')}
          write={(fontSize) => ({ fontSize })}
        />
        <ElementNumber
          label={t('text.line', 'Line')}
          unit=" px"
          min={0}
          max={4000}
          decimals={0}
          leap={5}
          elements={elements}
          read={lineHeightInPixels}
          shown={shown('lineHeight')}
          write={(pixels, element) => lineHeightLook(element, pixels)}
        />
        <ElementNumber
          label={t('text.space', 'Space')}
          unit="%"
          min={-50}
          max={200}
          decimals={1}
          elements={elements}
          read={({ letterSpacing = 0 }) => letterSpacing * 100}
          shown={shown('letterSpacing', 100)}
          write={(value) => ({ letterSpacing: value / 100 })}
        />
      </div>
      <SegmentedRadioGroup
        hideLabel
        size="sm"
        label={t('text.align', 'Align text')}
        disabled={isOff({ textAlign: undefined })}
        value={first?.textAlign === 'justify' ? undefined : (first?.textAlign ?? 'left')}
        onChange={(textAlign) => set({ textAlign })}
        options={[
          { value: 'left', label: t('text.left', 'Left'), icon: AlignLeft },
          { value: 'center', label: t('text.center', 'Center'), icon: AlignCenter },
          { value: 'right', label: t('text.right', 'Right'), icon: AlignRight },
        ]}
      />
      <div className="grid grid-cols-2 gap-2">
        <Select
          hideLabel
          inset
          size="sm"
          label={t('text.box', 'Box')}
          disabled={isOff({ textResize: undefined })}
          options={[
            { value: 'width', label: t('text.boxWidth', 'Auto width') },
            { value: 'height', label: t('text.boxHeight', 'Auto height') },
            { value: 'fixed', label: t('text.boxFixed', 'Fixed size') },
          ]}
          value={box}
          onChange={(next) => {
            const look = boxes[next] ?? {}
            setTextLook(editor, idsFor(look), (element) => ({
              ...look,
              ...(next !== 'width' && normalizeNoWrapText(element)),
            }))
          }}
        />
        <Button
          size="sm"
          disabled={isOff({ fontSize: undefined })}
          onClick={() => void fitTextToBox(editor, idsFor({ fontSize: undefined }))}
        >
          {t('text.fit', 'Fit text')}
        </Button>
      </div>
      <TextCurve elements={elements} />
      <TextHighlight elements={elements} color={look.textBackgroundColor} />
    </InspectorSection>
  )
}
