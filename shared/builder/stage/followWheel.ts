import type { Editor } from 'grapesjs'

/** With ⌘ the wheel changes how large the page shows, as it does around it. Keys are passed on by the builder itself. */
export function followWheel(builder: Editor): void {
  builder.on('canvas:frame:load:body', ({ window: frame }: { window?: Window }) => {
    const zoom = (turn: WheelEvent) => {
      if (!turn.ctrlKey && !turn.metaKey) return
      turn.preventDefault()
      builder.trigger('stage:wheel', turn.deltaY)
    }
    frame?.addEventListener('wheel', zoom, { passive: false })
  })
}
