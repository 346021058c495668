import type { CSSProperties, ReactNode } from 'react'
import type { Design } from '~/shared/drawing/stored/design'
import { classes } from '~/shared/ui/classes'

/** The panels that will stand beside a design, for which there is room already. */
export type PanelsBeside = { hasPanel: boolean; hasInspector: boolean }

/** On a whiteboard nothing stands beside the page, and who only looks has no panel open. */
export const panelsBeside = ({ can_edit, product_mode }: Design): PanelsBeside => {
  const isWhiteboard = product_mode === 'whiteboard'
  const hasRoom = matchMedia('(min-width: 1280px)').matches
  return { hasPanel: !!can_edit && !isWhiteboard && hasRoom, hasInspector: !isWhiteboard }
}

type Frame = {
  name?: string
  /** The way back. */
  back: ReactNode
  isWaiting: boolean
  children: ReactNode
}

/** The editor's frame while there is no design in it. It is drawn before React is here, too: no state, and nothing to press. */
export const OpeningFrame = ({ name, back, isWaiting, children }: Frame) => (
  <div className="flex h-dvh flex-col bg-frame" aria-busy={isWaiting}>
    <header className="on-ink flex h-topbar shrink-0 items-center gap-3">
      {back}
      {name !== undefined ? (
        <span className="truncate px-2 text-sm font-medium">{name}</span>
      ) : (
        isWaiting && <span className="h-2.5 w-32 animate-skeleton rounded-full bg-hover" />
      )}
    </header>
    <main className="flex min-h-0 flex-1 items-center justify-center overflow-y-auto rounded-t-lg bg-background md:ms-14 md:rounded-se-none">
      {children}
    </main>
  </div>
)

type Place = {
  size?: Pick<Design, 'canvas_width' | 'canvas_height'>
  panels?: PanelsBeside
  isPinned: boolean
  /** What is there already of the page. */
  children: ReactNode
}

/** Where the page will lie. */
export function PagePlace({ size, panels, isPinned, children }: Place) {
  const ratio = (size?.canvas_width ?? 4) / (size?.canvas_height ?? 5)
  return (
    <>
      {panels?.hasPanel && isPinned && <span className="w-72 shrink-0 self-stretch border-e max-lg:hidden" />}
      <div className="flex h-full min-w-0 flex-1 items-center justify-center bg-stage [container-type:size] max-md:pb-tabbar">
        <div
          className={classes(
            'w-[min(75cqw,75cqh*var(--ratio))] overflow-hidden bg-card shadow-md',
            // On phones it lies where the editor will show it.
            'max-md:w-[min(100cqw-2rem,(100cqh-2rem)*var(--ratio))]',
            !children && 'animate-skeleton',
          )}
          style={{ '--ratio': ratio, aspectRatio: ratio } as CSSProperties}
        >
          {children}
        </div>
      </div>
      {panels?.hasInspector && <span className="w-80 shrink-0 self-stretch border-s max-lg:hidden" />}
    </>
  )
}
