import { useLayoutEffect, useRef } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { ToolEntry } from '~/modules/canvas/editor/toolbar/toolGroup'
import { toolGroupsFor } from '~/modules/canvas/editor/toolbar/toolGroups'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usePart } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'
import { StampChoice } from './StampChoice'
import { toolAfter } from './whiteboardKeys'

function ToolButton({ entry: { tool, icon: Icon, label, shortcut, onPhones } }: { entry: ToolEntry }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const isOn = usePart(design.state, (now) => now.tool === tool)
  const name = t(label.key, label.english)
  return (
    <Tooltip text={name} shortcut={shortcut} side="top">
      <button
        type="button"
        aria-label={shortcut ? `${name} (${shortcut})` : name}
        aria-pressed={isOn}
        onClick={() => design.update({ tool: toolAfter(design.state.get().tool, tool) })}
        className={classes(
          'touch-target relative flex size-9 items-center justify-center rounded-md',
          !onPhones && 'max-md:hidden',
          isOn ? 'bg-primary text-primary-foreground' : 'text-foreground/80 hover:bg-hover hover:text-foreground',
        )}
      >
        <Icon size={18} aria-hidden />
      </button>
    </Tooltip>
  )
}

/** In wide windows the zoom stands at the end of the same line. */
const besideBar = () => (matchMedia('(min-width: 1280px)').matches ? 160 : 12)

/** The tools of a whiteboard, always in the same place. */
export function WhiteboardToolBar() {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const isWriting = usePart(editor.design.state, ({ editingId }) => editingId !== undefined)
  const isStamping = usePart(editor.design.state, ({ tool }) => tool === 'stamp')
  const groups = toolGroupsFor(editor)
  const bar = useRef<HTMLDivElement>(null)
  // The properties open and close with each choice; the tools stay where they are.
  useLayoutEffect(() => {
    const stage = bar.current?.closest<HTMLElement>('[data-stage-area]')
    const room = stage?.parentElement
    if (!stage || !room) return undefined
    const observer = new ResizeObserver(() => {
      const [inner, outer] = [stage.getBoundingClientRect(), room.getBoundingClientRect()]
      const half = (bar.current?.offsetWidth ?? 0) / 2
      const middle = Math.min((outer.left + outer.right) / 2 - inner.left, inner.width - half - besideBar())
      if (bar.current) bar.current.style.left = `${Math.max(middle, half)}px`
    })
    observer.observe(stage)
    return () => observer.disconnect()
  }, [])
  return (
    <div ref={bar} className={classes('absolute bottom-4 left-1/2 -translate-x-1/2', isWriting && 'max-md:hidden')}>
      {isStamping && <StampChoice />}
      <div
        role="toolbar"
        aria-label={t('tools.label', 'Tools')}
        className="on-ink flex items-center gap-0.5 rounded-lg p-1 shadow-md"
      >
        {groups.map(({ id, tools }, place) => (
          <div key={id} className="contents">
            {place > 0 && <span className="mx-1 h-5 w-px bg-border" />}
            {tools.map((entry) => (
              <ToolButton key={entry.tool} entry={entry} />
            ))}
          </div>
        ))}
      </div>
    </div>
  )
}
