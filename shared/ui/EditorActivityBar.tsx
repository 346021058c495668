import { useSyncExternalStore } from 'react'
import { classes } from './classes'
import { isEditorBusy, watchEditorActivity } from './editorActivity'

/** A thin frame around the window that turns while an editor works on something large. */
export function EditorActivityBar() {
  const isBusy = useSyncExternalStore(watchEditorActivity, isEditorBusy)
  return (
    <div
      aria-hidden
      className={classes(
        'editor-activity pointer-events-none fixed inset-0 z-progress',
        isBusy ? 'opacity-100 duration-150' : 'opacity-0 delay-50 duration-450',
      )}
      style={{ animationPlayState: isBusy ? 'running' : 'paused' }}
    />
  )
}
