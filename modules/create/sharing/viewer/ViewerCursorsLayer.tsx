import { MousePointer2 } from 'lucide-react'
import type { Box } from '~/shared/drawing/page/element'
import { classes } from '~/shared/ui/classes'
import { toneOfName } from '~/shared/ui/nameMarks'
import { toneClasses } from '~/shared/ui/tones'
import type { Viewer } from '~/modules/create/services/visitors/useOtherViewers'

type Props = { viewers: Viewer[]; pageId: string; box: Box }

/** Where others point on the screen in view. */
export function ViewerCursorsLayer({ viewers, pageId, box }: Props) {
  return (
    <div aria-hidden className="pointer-events-none absolute inset-0 [direction:ltr]">
      {viewers.map(({ id, name, cursor }) => {
        if (cursor?.pageId !== pageId) return null
        const [x, y] = [(cursor.x - box.x) / box.width, (cursor.y - box.y) / box.height]
        if (x < 0 || y < 0 || x > 1 || y > 1) return null
        const tone = toneClasses[toneOfName(name)]
        return (
          <div
            key={id}
            className="absolute transition-[left,top] duration-fast ease-linear"
            style={{ left: `${x * 100}%`, top: `${y * 100}%` }}
          >
            <MousePointer2 size={18} className={classes('fill-current stroke-card', tone.text)} />
            <span
              className={classes('ms-3 block w-max rounded-sm px-1.5 py-0.5 text-2xs font-medium shadow-sm', tone.soft)}
            >
              {name}
            </span>
          </div>
        )
      })}
    </div>
  )
}
