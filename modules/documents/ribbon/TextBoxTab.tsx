import { Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeTextBox, deleteTextBox, textBoxAt } from '~/modules/documents/schema/textBoxes/textBoxNode'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useTextPart } from '~/shared/writing/editor/textState'
import { ArrangeGroup, FillGroup, OutlineGroup } from './LookGroups'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'

/** The text box with the caret. */
export function TextBoxTab() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const box = useTextPart(editor, (state) => textBoxAt(state)?.attributes)
  if (!box) return null
  const { wrap, position, fillColor, borderColor, borderWidth, borderStyle } = box
  return (
    <>
      <ArrangeGroup
        wrap={wrap}
        place={position}
        onChange={({ wrap: next, place }) =>
          changeTextBox(editor, { ...(next && { wrap: next }), ...(place && { position: place }) })
        }
      />
      <FillGroup fill={fillColor || null} onChange={(fill) => changeTextBox(editor, { fillColor: fill ?? '' })} />
      <OutlineGroup
        outline={{ color: borderColor, width: borderWidth, style: borderStyle }}
        onChange={({ color, width, style }) =>
          changeTextBox(editor, {
            ...(color && { borderColor: color }),
            ...(width !== undefined && { borderWidth: width }),
            ...(style && { borderStyle: style }),
          })
        }
      />
      <RibbonGroup label={t('ribbon.section.delete', 'Delete')} last>
        <RibbonButton icon={Trash2} label={t('ribbon.delete', 'Delete')} onClick={() => deleteTextBox(editor)} />
      </RibbonGroup>
    </>
  )
}
