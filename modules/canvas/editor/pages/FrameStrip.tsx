/*
 * Shows a button with the number of frames on the open page, and a popover holding their list. The
 * popover hands its `close` to the list as `onOpen`, so choosing a frame also puts the list away.
 */
import { Frame } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { framesOn } from '~/shared/drawing/page/framesOn'
import { usePart } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { Popover } from '~/shared/ui/Popover'
import { FrameList } from './FrameList'

/** Says how many frames there are, and opens their list. */
export function FrameStrip() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const pageId = usePart(design.state, (now) => now.pageId)
  // Reads the page through the store, not from the list it is given, and counts 0 when the open
  // page id has no page. The part taken is a plain number, which compares by value.
  const count = usePart(design.store.pages, () => {
    const page = design.store.page(pageId)
    return page ? framesOn(page).length : 0
  })
  const title = t('frames.title', 'Frames')
  return (
    <div className="absolute start-3 top-3 flex rounded-md bg-card md:top-auto md:bottom-4">
      <Popover
        label={title}
        side="top"
        align="start"
        trigger={
          <Button size="sm" icon={Frame}>
            {title}
            <span className="tnum text-muted-foreground">{count}</span>
          </Button>
        }
      >
        {(close) => (
          <div className="flex h-80 w-72 flex-col">
            <FrameList onOpen={close} />
          </div>
        )}
      </Popover>
    </div>
  )
}
