import type { ReactNode } from 'react'
import { Dialog, type DialogAction } from '~/shared/ui/Dialog'

type Props = {
  open: boolean
  onOpenChange: (isOpen: boolean) => void
  title: string
  description?: string
  /** The form. */
  children: ReactNode
  /** Stays in view beside the form, and follows it on phones. */
  preview: ReactNode
  action: DialogAction
  /** At the start of the footer. */
  footer?: ReactNode
}

/** Where a signature is made, beside what it will look like. */
export function SignatureEditorDialog(props: Props) {
  const { open, onOpenChange, title, description, children, preview, action, footer } = props
  return (
    <Dialog
      size="xl"
      isOpen={open}
      onClose={() => onOpenChange(false)}
      title={title}
      text={description}
      action={action}
      footer={footer}
    >
      <div className="grid items-start gap-6 md:grid-cols-[minmax(0,1fr)_336px]">
        <div className="grid min-w-0 gap-4">{children}</div>
        <div className="min-w-0 md:sticky md:top-0">{preview}</div>
      </div>
    </Dialog>
  )
}
