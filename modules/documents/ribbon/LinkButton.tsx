import { Link2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import { LinkField } from '~/shared/writing/editor/LinkField'
import { RibbonButton } from './RibbonButton'

/** Has the chosen text lead somewhere. */
export function LinkButton() {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const [isOpen, setOpen] = useState(false)
  return (
    <FieldPopover
      isOpen={isOpen}
      onClose={() => setOpen(false)}
      label={t('ribbon.link', 'Link')}
      leadBack={() => void editor.commands.focus()}
      field={
        <RibbonButton
          icon={Link2}
          label={t('ribbon.link', 'Link')}
          aria-haspopup="dialog"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        />
      }
    >
      <div className="flex items-center gap-1">
        <LinkField editor={editor} onDone={() => setOpen(false)} />
      </div>
    </FieldPopover>
  )
}
