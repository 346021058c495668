/**
 * Fills the display with a part of the page, or gives it back. Phones that do so with videos alone fill it with the one in that
 * part.
 */
export function toggleFullScreen(part: HTMLElement | null): void {
  if (document.fullscreenElement) {
    void document.exitFullscreen()
  } else if (document.fullscreenEnabled) {
    void part?.requestFullscreen().catch(() => undefined)
  } else {
    const video = part?.querySelector('video')
    // The name that an iPhone has for it.
    const fill: unknown = video && Reflect.get(video, 'webkitEnterFullscreen')
    if (typeof fill === 'function') Reflect.apply(fill, video, [])
  }
}
