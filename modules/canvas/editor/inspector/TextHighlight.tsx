import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { setHighlight } from '~/modules/canvas/text/highlightWords'
import { settleTextLook } from '~/modules/canvas/text/setTextLook'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { readColor } from '~/packages/core/brand/readColor'
import { Switch } from '~/shared/ui/Switch'
import { useDesignSwatches } from './useDesignSwatches'

const usual = '#fde68a'
const fields: ElementPatch = { textBackgroundColor: undefined }

/** The colour behind the marked words, or behind whole texts. */
export function TextHighlight({ elements, color }: { elements: CanvasElement[]; color?: string }) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design } = editor
  const swatches = useDesignSwatches()
  const set = (next: string | undefined, isLive?: boolean) =>
    setHighlight(editor, changeableIds(design, elements, fields), next, isLive)
  return (
    <>
      <Switch
        label={t('text.highlight', 'Highlight')}
        value={!!color}
        disabled={!canChangeAny(design, elements, fields)}
        onChange={(isOn) => set(isOn ? usual : undefined)}
      />
      {color && (
        <ColorPicker
          hideLabel
          withOpacity
          size="sm"
          label={t('text.highlightColor', 'Color behind the text')}
          disabled={!canChangeAny(design, elements, fields)}
          value={readColor(color) ?? usual}
          swatches={swatches}
          onChange={(next) => set(next, true)}
          onCommit={() => settleTextLook(editor)}
        />
      )}
    </>
  )
}
