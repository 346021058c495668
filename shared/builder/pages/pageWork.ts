import type { Editor } from 'grapesjs'
import type { Observable } from '~/shared/editor/observable'

/** Tells what a person does on a page from what the builder does by itself. */
export function createPageWork(builder: Observable<Editor | undefined>, current: Observable<string>) {
  /** Pages on which somebody has worked here. */
  const touched = new Set<string>()
  /** The last step of the builder that was seen. */
  let seen: unknown
  let isQuiet = false
  const lastStep = (): unknown => {
    const steps = builder.get()?.UndoManager
    return steps && Array.from(steps.getStack())[steps.getPointer()]
  }
  return {
    touched,
    touch() {
      touched.add(current.get())
      seen = lastStep()
    },
    /** Whether somebody has worked on the page in view since the last time. */
    note(): boolean {
      const step = lastStep()
      if (isQuiet || step === seen) return false
      seen = step
      touched.add(current.get())
      return true
    },
    quietly(act: () => void): void {
      const own = builder.get()?.UndoManager
      isQuiet = true
      own?.stop()
      act()
      own?.start()
      isQuiet = false
      seen = lastStep()
    },
  }
}
