import { drawnEvent } from '~/packages/core/boot/bootContract'

/** In milliseconds, from when the application could begin: a slow backend must not keep it waiting. */
const patience = 400

/** A design is seen before the application is here: a small script draws it as soon as the backend has answered. */
export function drawOpenedDesign(): void {
  const name = document.getElementById('page-files')?.dataset.drawing
  if (!name || !window.__zorvexOpenedDesign) return
  window.__zorvexFirstDrawing = new Promise((resolve) => {
    addEventListener(drawnEvent, resolve, { once: true })
    // The first change says that the document is there.
    document.addEventListener('readystatechange', () => setTimeout(resolve, patience), { once: true })
  })
  const script = document.createElement('script')
  Object.assign(script, { type: 'module', src: name })
  document.head.append(script)
}
