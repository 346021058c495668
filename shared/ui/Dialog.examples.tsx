import { useState } from 'react'
import { Button } from './Button'
import { ConfirmDialog } from './ConfirmDialog'
import { Dialog } from './Dialog'
import { Sheet } from './Sheet'
import { showToast } from './showToast'
import { TextField } from './TextField'

export default function DialogExamples() {
  const [open, setOpen] = useState<'dialog' | 'confirm' | 'end' | 'beside' | 'bottom'>()
  const [name, setName] = useState('')
  const close = () => setOpen(undefined)
  return (
    <div className="flex flex-wrap gap-2">
      <Button onClick={() => setOpen('dialog')}>Dialog</Button>
      <Button onClick={() => setOpen('confirm')}>Confirm</Button>
      <Button onClick={() => setOpen('end')}>Sheet</Button>
      <Button onClick={() => setOpen('beside')}>Sheet beside the page</Button>
      <Button onClick={() => setOpen('bottom')}>Sheet from below</Button>
      <Dialog
        isOpen={open === 'dialog'}
        title="New deal"
        text="It starts in the first stage of the pipeline."
        onClose={close}
        action={{ label: 'Create deal', onClick: close, disabled: name === '' }}
      >
        <TextField label="Name" required value={name} onChange={setName} />
      </Dialog>
      <ConfirmDialog
        isOpen={open === 'confirm'}
        title="Delete Autumn glazes?"
        text="Its four pages and six versions are deleted for everyone. This cannot be undone."
        action="Delete"
        onConfirm={() => {
          close()
          showToast({ title: 'Design deleted' })
        }}
        onClose={close}
      />
      <Sheet
        isOpen={open === 'end' || open === 'beside' || open === 'bottom'}
        side={open === 'bottom' ? 'bottom' : 'end'}
        isModal={open !== 'beside'}
        title="Catch up"
        onClose={close}
        footer={<Button onClick={close}>Done</Button>}
      >
        <p className="p-4 text-sm">Ingrid Solberg replied to Price list and delivery plan.</p>
      </Sheet>
    </div>
  )
}
