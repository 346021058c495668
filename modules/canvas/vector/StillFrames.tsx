import { MonitorX } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { frameAsPage, framesOn } from '~/shared/drawing/page/framesOn'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { useObservable, usePart } from '~/shared/editor/observable'
import { WhenSeen } from '~/shared/ui/WhenSeen'

/** What lies on a canvas, to look at only: for browsers that can't draw it. */
export function StillFrames({ view }: { view: StageView }) {
  const { t } = useTranslation('editor')
  const { store, state } = view.design
  useObservable(store.pages)
  const page = store.page(usePart(state, (now) => now.pageId))
  if (!page) return null
  const frames = framesOn(page)
  const pages = frames.length > 0 ? frames.map((frame) => frameAsPage(page, frame)) : [framedPage(page)]
  return (
    <div className="absolute inset-0 z-sticky overflow-y-auto bg-stage p-4 pb-24 md:p-8">
      <output className="mx-auto mb-6 flex max-w-xl gap-3 rounded-lg border bg-card p-4 text-sm shadow-sm">
        <MonitorX size={20} className="shrink-0 text-muted-foreground" aria-hidden />
        <div>
          <p className="font-medium">{t('frames.cannotDraw', 'This browser can’t draw a canvas')}</p>
          <p className="text-muted-foreground">
            {t(
              'frames.cannotDrawText',
              'You see its frames as still images. Turn on hardware acceleration, or open it in another browser, to work on it.',
            )}
          </p>
        </div>
      </output>
      <ul className="grid items-start gap-6 sm:grid-cols-2 xl:grid-cols-3">
        {pages.map((one) => (
          <li key={one.id}>
            <p className="mb-1 truncate text-xs text-muted-foreground">{one.name}</p>
            <div className="overflow-hidden rounded-sm shadow-md" style={{ aspectRatio: one.width / one.height }}>
              <WhenSeen className="size-full">{() => <WholePage page={one} />}</WhenSeen>
            </div>
          </li>
        ))}
      </ul>
    </div>
  )
}
