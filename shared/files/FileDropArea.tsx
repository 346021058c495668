import { type DragEvent, type ReactNode, useState } from 'react'
import { classes } from '~/shared/ui/classes'

type Props = { isOn: boolean; onFiles: (files: File[]) => void; children: ReactNode }

/** Takes files that are dropped anywhere on a list or a page. */
export function FileDropArea({ isOn, onFiles, children }: Props) {
  const [isOver, setOver] = useState(false)
  const take = (event: DragEvent, next: boolean) => {
    if (!isOn || !event.dataTransfer.types.includes('Files')) return false
    event.preventDefault()
    setOver(next)
    return true
  }
  return (
    // The button does the same for whoever cannot drop.
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions
    <div
      onDragOver={(event) => take(event, true)}
      onDragLeave={(event) => !event.currentTarget.contains(event.relatedTarget as Node | null) && setOver(false)}
      // Also where something within takes them itself.
      onDropCapture={() => setOver(false)}
      onDrop={(event) => take(event, false) && onFiles([...event.dataTransfer.files])}
      className={classes(
        'relative flex min-h-0 flex-1 flex-col',
        isOver && 'bg-primary-soft outline-2 -outline-offset-8 outline-primary outline-dashed',
      )}
    >
      {children}
    </div>
  )
}
