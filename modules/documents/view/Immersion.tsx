import { X } from 'lucide-react'
import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useEditorKeys } from '~/shared/editor/frame/useEditorKeys'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'

/** The text alone over all else, while somebody only reads or only writes. It stays where it is, with its caret. */
export function Immersion({ children }: { children: ReactNode }) {
  const { t } = useTranslation('editor')
  const { name, mode, setMode, view } = useDocumentEditor()
  const { immersion } = useObservable(view)
  const isAlone = immersion !== 'none'
  const isReading = immersion === 'reading'
  const leave = () => view.set({ ...view.get(), immersion: 'none' })
  useEditorKeys([{ keys: ({ key }) => isAlone && key === 'Escape', run: leave, isAlways: true }])
  const read = useEffectEvent(() => {
    const before = mode.get()
    setMode('viewing')
    return () => setMode(before)
  })
  useEffect(() => (isReading ? read() : undefined), [isReading])
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the text within would keep the key to itself
    <div
      onKeyDownCapture={({ key }) => isAlone && key === 'Escape' && leave()}
      className={classes(isAlone ? 'fixed inset-0 z-dock flex flex-col bg-stage' : 'contents')}
    >
      {isAlone && (
        <header className="flex h-11 shrink-0 items-center gap-3 border-b bg-background ps-4 pe-2">
          <h2 className="min-w-0 flex-1 truncate text-sm font-medium">{name}</h2>
          <Button size="sm" variant="ghost" icon={X} onClick={leave}>
            {isReading ? t('view.leaveReading', 'Stop reading') : t('view.leaveFocus', 'Leave focus')}
          </Button>
        </header>
      )}
      {children}
    </div>
  )
}
