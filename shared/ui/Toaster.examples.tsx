import { Button } from './Button'
import { showToast } from './showToast'

const nothing = () => {}

export default function ToasterExamples() {
  return (
    <div className="flex flex-wrap gap-2">
      <Button onClick={() => showToast({ title: 'Link copied' })}>Done</Button>
      <Button onClick={() => showToast({ title: 'Deal updated', action: { label: 'Undo', onClick: nothing } })}>
        With Undo
      </Button>
      <Button onClick={() => showToast({ title: 'A new version is ready', kind: 'info' })}>News</Button>
      <Button
        onClick={() =>
          showToast({
            title: 'Could not send the invoice',
            text: 'The mailbox is not connected.',
            kind: 'error',
            action: { label: 'Connect', onClick: nothing },
          })
        }
      >
        Error
      </Button>
    </div>
  )
}
