/*
 * Builds the toolbar entries for the font, four text styles and three colours out of the format
 * that it is given. That format only decides what the entries show; a change leaves through the
 * actions of useFormatActions, so a button looks different only once a new format is passed in.
 * The font fields and the colour buttons also get a way to hand the focus back when they are done.
 */
import { Baseline, Bold, Italic, type LucideIcon, PaintBucket, PenLine, Strikethrough, Underline } from 'lucide-react'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { hasBold, hasItalic } from '~/shared/fonts/fontWeights'
import { ColorButton } from '~/shared/writing/ColorButton'
import { FontFields } from './FontFields'
import { type Tool, toolButton } from './tool'
import { useFormatActions } from './useFormatActions'

/** Font, style and colours, of the chosen cells or of a part of the text that is written. */
export function useLetterTools(format: CellFormat): Tool[] {
  const { t } = useTranslation('sheets')
  const { project, editing, focusGrid } = useSheetEditor()
  const { set, style, toggle } = useFormatActions()
  const { data: swatches = [] } = useBrandSwatches(project.workspace_id)
  // Whether a cell is being written is asked at the moment of the call, not at render. The focus
  // then returns to the text in progress, or to the grid if nothing is edited.
  const leadBack = () => (editing.edited.get() ? editing.focus() : focusGrid())
  const { fontFamily, bold, italic, underline, strikethrough, textColor, bgColor, borderColor } = format

  type Color = {
    id: string
    icon: LucideIcon
    label: string
    now?: string
    usual: string
    change: (color?: string) => void
  }
  // Colours are passed on in capitals, so '#ff8800' becomes '#FF8800', and a choice of nothing
  // stays undefined. Of the three colours only 'ink' carries isFirst.
  const color = ({ id, icon, label, now, usual, change }: Color): Tool => ({
    id,
    width: 32,
    isFirst: id === 'ink',
    drawn: (
      <ColorButton
        icon={icon}
        label={label}
        color={now}
        usual={usual}
        swatches={swatches}
        onChange={(chosen) => change(chosen?.toUpperCase())}
        leadBack={leadBack}
      />
    ),
  })
  // Bold and italic are disabled only if a font is set and lacks that cut; a format without
  // fontFamily leaves both usable. The comparisons with true make an undefined style count as off.
  return [
    { id: 'font', width: 200, drawn: <FontFields format={format} leadBack={leadBack} /> },
    toolButton({
      id: 'bold',
      icon: Bold,
      label: t('writing:bold', 'Bold'),
      shortcut: '⌘B',
      isOn: bold === true,
      disabled: !!fontFamily && !hasBold(fontFamily),
      run: () => toggle('bold'),
      isFirst: true,
    }),
    toolButton({
      id: 'italic',
      icon: Italic,
      label: t('writing:italic', 'Italic'),
      shortcut: '⌘I',
      isOn: italic === true,
      disabled: !!fontFamily && !hasItalic(fontFamily),
      run: () => toggle('italic'),
    }),
    toolButton({
      id: 'underline',
      icon: Underline,
      label: t('writing:underline', 'Underline'),
      shortcut: '⌘U',
      isOn: underline === true,
      run: () => toggle('underline'),
    }),
    toolButton({
      id: 'strike',
      icon: Strikethrough,
      label: t('strikethrough', 'Strikethrough'),
      isOn: strikethrough === true,
      run: () => toggle('strikethrough'),
    }),
    color({
      id: 'ink',
      icon: Baseline,
      label: t('textColor', 'Text color'),
      now: textColor,
      usual: '#111827',
      // The text colour goes through style, while fill and border below go through set.
      change: (chosen) => style({ textColor: chosen }),
    }),
    color({
      id: 'fill',
      icon: PaintBucket,
      label: t('fillColor', 'Fill color'),
      now: bgColor,
      usual: '#FFFFFF',
      change: (chosen) => set({ bgColor: chosen }),
    }),
    color({
      id: 'border',
      icon: PenLine,
      label: t('borderColor', 'Color of borders'),
      now: borderColor,
      usual: '#111827',
      change: (chosen) => set({ borderColor: chosen }),
    }),
  ]
}
