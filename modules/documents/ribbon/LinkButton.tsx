/*
 * Puts the shared link field into a ribbon popover, giving it the document's editor to work on and
 * the popover's close function as onDone, so the field decides when the popover goes away.
 */
import { Link2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { LinkField } from '~/shared/writing/editor/LinkField'
import { RibbonPopover } from './RibbonPopover'

/** Has the chosen text lead somewhere. */
export function LinkButton() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  return (
    <RibbonPopover icon={Link2} label={t('ribbon.link', 'Link')}>
      {(close) => (
        <div className="flex items-center gap-1">
          <LinkField editor={editor} onDone={close} />
        </div>
      )}
    </RibbonPopover>
  )
}
