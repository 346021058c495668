import type { LucideIcon } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import { RibbonButton } from './RibbonButton'

type Props = {
  icon: LucideIcon
  label: string
  caret?: LucideIcon
  isActive?: boolean
  children: (close: () => void) => ReactNode
}

/** A button of the ribbon that opens some fields. Afterwards one writes on where one was. */
export function RibbonPopover({ icon, label, caret, isActive, children }: Props) {
  const { editor } = useDocumentEditor()
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  return (
    <FieldPopover
      isOpen={isOpen}
      onClose={close}
      label={label}
      leadBack={() => void editor.commands.focus()}
      field={
        <RibbonButton
          icon={icon}
          label={label}
          caret={caret}
          isActive={isActive}
          aria-haspopup="dialog"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        />
      }
    >
      {children(close)}
    </FieldPopover>
  )
}
