import { textRules } from '~/shared/writing/document/textStyles'
import { useHeldLook } from '~/modules/documents/look/useBrandLook'
import { documentFonts, fontImport } from '~/packages/core/documents/webFonts'
import { useTextFonts } from '~/shared/fonts/brandFonts'
import '~/shared/writing/writing.css'
import { useDocumentEditor } from './DocumentEditorContext'
import './stage.css'

/** How the text of documents looks, and the fonts that it may be set in. */
export function TextStyles() {
  const { project } = useDocumentEditor()
  useTextFonts(project.workspace_id)
  useHeldLook()
  return (
    <>
      <style href="document-fonts" precedence="default">
        {fontImport(documentFonts)}
      </style>
      <style href="document-text" precedence="default">
        {textRules('.document-text')}
      </style>
    </>
  )
}
