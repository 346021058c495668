const patience = 10_000

/** What was drawn as a PNG file. It throws rather than give an empty one. */
export function exportCanvasToPngBlob(canvas: HTMLCanvasElement): Promise<Blob> {
  return new Promise((resolve, reject) => {
    if (!canvas.width || !canvas.height) {
      reject(new Error('Canvas has zero dimensions — element may have no visible size'))
      return
    }
    const timer = setTimeout(() => reject(new Error('Canvas export timed out')), patience)
    canvas.toBlob(
      (blob) => {
        clearTimeout(timer)
        if (blob?.size) resolve(blob)
        else reject(new Error('Canvas produced an empty image'))
      },
      'image/png',
      1,
    )
  })
}
