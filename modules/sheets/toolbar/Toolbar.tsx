import { useRef } from 'react'
import { AssistantButton } from '~/modules/sheets/assistant/AssistantButton'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { useInnerWidth } from '~/shared/ui/useInnerWidth'
import type { Tool } from './tool'
import { useTools } from './useTools'

/** The line between two groups, and the button behind which the rest waits. */
const [line, more] = [17, 40]

/** How many of the tools have room beside each other. */
function countFitting(tools: Tool[], room: number): number {
  let used = 24
  const whole = tools.reduce((sum, { width, isFirst }) => sum + width + (isFirst ? line : 0), used)
  if (whole <= room) return tools.length
  return tools.findIndex(({ width, isFirst }) => (used += width + (isFirst ? line : 0)) + more > room)
}

/** One row of tools. Those that have no room stand behind "⋯". */
export function Toolbar() {
  const { t } = useTranslation('sheets')
  const tools = useTools()
  const { side } = useSheetEditor()
  const open = useObservable(side)
  // What is chosen lies over the cells.
  const resting = open?.kind === 'chart' ? tools.findIndex(({ id }) => id === 'sort') : 0
  const place = useRef<HTMLDivElement>(null)
  const { width: room } = useInnerWidth(place)
  const count = countFitting(tools, room)
  return (
    <div ref={place} className="flex shrink-0 border-b bg-background">
      <div
        role="toolbar"
        aria-label={t('tools', 'Tools')}
        className="flex h-11 min-w-0 flex-1 items-center gap-1 overflow-hidden px-3"
      >
        {tools.slice(0, count).map(({ id, drawn, isFirst }, at) => (
          <span key={id} inert={at < resting} className="flex shrink-0 items-center gap-2 inert:opacity-40">
            {isFirst && <span className="ms-1 h-5 w-px bg-border" />}
            {drawn}
          </span>
        ))}
        {count < tools.length && <MoreMenu size="sm" entries={tools.slice(count).map(({ entry }) => entry)} />}
      </div>
      <div className="flex shrink-0 items-center pe-3">
        <AssistantButton />
      </div>
    </div>
  )
}
