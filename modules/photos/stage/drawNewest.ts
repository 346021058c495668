/** Draws whenever it is wanted, but never twice at once: of all wishes that come meanwhile only the newest waits. */
export function drawNewest(draw: () => Promise<void>): { want: () => void; stop: () => void } {
  let [isDrawing, isOld, isGone] = [false, false, false]
  function want(): void {
    isOld = true
    if (isDrawing) return
    isDrawing = true
    requestAnimationFrame(() => {
      isOld = false
      draw()
        .catch((error: unknown) => !isGone && console.warn('The stage could not be drawn:', error))
        .finally(() => {
          isDrawing = false
          if (isOld && !isGone) want()
        })
    })
  }
  return { want, stop: () => void (isGone = true) }
}
