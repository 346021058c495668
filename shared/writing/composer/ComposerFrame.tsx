import type { ReactNode, RefObject } from 'react'
import { classes } from '~/shared/ui/classes'
import { isShortcut } from '~/shared/ui/shortcut'
import type { ComposedFiles } from './composedMail'

type Props = {
  box: RefObject<HTMLElement | null>
  titleId: string
  isFolded: boolean
  files?: ComposedFiles
  onSend: () => void
  children: ReactNode
}

/** The dock at the window's end, which takes files and hears ⌘Enter wherever the caret is. */
export function ComposerFrame({ box, titleId, isFolded, files, onSend, children }: Props) {
  const addFiles = (transfer: DataTransfer | null) => {
    const dropped = [...(transfer?.files ?? [])]
    if (files && dropped.length > 0) files.onAdd(dropped)
    return files !== undefined && dropped.length > 0
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- keys are heard on the way to the fields
    <section
      ref={box}
      {...{ role: 'dialog' }}
      aria-labelledby={titleId}
      onKeyDownCapture={(event) => {
        if (!isShortcut(event, '⌘Enter')) return
        event.preventDefault()
        event.stopPropagation()
        onSend()
      }}
      onPasteCapture={(event) => {
        // A copied table is text with a picture of it.
        if (event.clipboardData.types.includes('text/html') || !addFiles(event.clipboardData)) return
        event.preventDefault()
        event.stopPropagation()
      }}
      onDragOver={(event) => files && event.dataTransfer.types.includes('Files') && event.preventDefault()}
      onDropCapture={(event) => {
        if (!addFiles(event.dataTransfer)) return
        event.preventDefault()
        event.stopPropagation()
      }}
      className={classes(
        'fixed z-dock flex animate-pop flex-col overflow-hidden bg-card text-foreground',
        'md:end-[calc(1rem+var(--shell-dock-w,0px)+var(--composer-end,0px))] md:start-auto md:top-auto md:bottom-4 md:w-[max(440px,var(--composer-width,560px))] md:rounded-lg md:border md:shadow-lg',
        isFolded
          ? 'inset-x-2 bottom-[calc(.5rem+var(--shell-tabbar-h,0px))] rounded-lg border shadow-lg'
          : 'inset-0 pt-[max(var(--safe-area-inset-top),var(--inset-top,0px))] pb-[var(--safe-area-inset-bottom)] md:max-h-[60dvh] md:min-h-80 md:p-0',
      )}
    >
      {children}
    </section>
  )
}
