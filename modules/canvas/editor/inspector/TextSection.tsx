import { AlignCenter, AlignLeft, AlignRight } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import type { CanvasElement, ElementPatch } from '~/modules/create/services/page/element'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { ElementNumber } from './ElementNumber'
import { InspectorSection } from './InspectorSection'
import { fontOptions, fontWeights, weightOf } from '~/modules/canvas/text/fonts'
import { fitTexts, setTextLook } from '~/modules/canvas/text/setTextLook'
import { textPatch } from '~/modules/canvas/text/textPatch'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'

const percent = (value: number) => Math.round(value * 100)

export function TextSection({ elements }: { elements: CanvasElement[] }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design } = editor
  const [first] = elements
  const idsFor = (look: ElementPatch) => changeableIds(design, elements, look)
  const isOff = (look: ElementPatch) => !canChangeAny(design, elements, look)
  const set = (look: ElementPatch) => setTextLook(editor, idsFor(look), () => look)
  const fit = (ids: string[]) => fitTexts(editor, ids)
  return (
    <InspectorSection title={t('text.title', 'Text')}>
      <Select
        hideLabel
        inset
        size="sm"
        label={t('text.font', 'Font')}
        disabled={isOff({ fontFamily: undefined })}
        options={fontOptions(design.store.pages.get())}
        value={first?.fontFamily}
        onChange={(fontFamily) => set({ fontFamily })}
      />
      <div className="grid grid-cols-2 gap-2">
        <Select
          hideLabel
          inset
          size="sm"
          label={t('text.weight', 'Weight')}
          disabled={isOff({ fontWeight: undefined })}
          options={fontWeights.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
          value={weightOf(first?.fontWeight)}
          onChange={(fontWeight) => set({ fontWeight })}
        />
        <ElementNumber
          label={t('text.size', 'Size')}
          min={1}
          max={2000}
          decimals={1}
          elements={elements}
          read={({ fontSize = 16 }) => fontSize}
          write={(fontSize, element) => textPatch(element, { fontSize })}
          onSettle={fit}
        />
        <ElementNumber
          label={t('text.line', 'Line')}
          unit="%"
          min={50}
          max={400}
          decimals={0}
          elements={elements}
          read={({ lineHeight = 1.2 }) => percent(lineHeight > 10 ? lineHeight / 100 : lineHeight)}
          write={(value) => ({ lineHeight: value / 100 })}
          onSettle={fit}
        />
        <ElementNumber
          label={t('text.space', 'Space')}
          unit="%"
          min={-50}
          max={200}
          decimals={1}
          elements={elements}
          read={({ letterSpacing = 0 }) => letterSpacing * 100}
          write={(value, element) => textPatch(element, { letterSpacing: value / 100 })}
          onSettle={fit}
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
          { value: 'center', label: t('text.center', 'Centre'), icon: AlignCenter },
          { value: 'right', label: t('text.right', 'Right'), icon: AlignRight },
        ]}
      />
    </InspectorSection>
  )
}
