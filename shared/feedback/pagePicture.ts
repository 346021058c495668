/** A picture of the page in view, without what lies over it, as a data URL. */
export async function takePagePicture(): Promise<string> {
  const { domToPng } = await import('modern-screenshot')
  const page = document.getElementById('root')
  if (!page) throw new Error('There is no page to picture')
  return domToPng(page, {
    width: window.innerWidth,
    height: window.innerHeight,
    scale: Math.min(window.devicePixelRatio, 1.5),
    backgroundColor: getComputedStyle(document.body).backgroundColor,
    timeout: 10_000,
  })
}

/**
 * The work of an editor that draws it on a surface which covers the stage. Other surfaces, such as a ruler, show nothing of
 * it, and what the graphics card has drawn can't be read.
 */
function surfacePicture(): string | undefined {
  const stage = document.querySelector('#root main')?.getBoundingClientRect()
  const covers = (surface: HTMLCanvasElement) => {
    const { width, height } = surface.getBoundingClientRect()
    // Panels lie beside it.
    return !!stage && width > 100 && height > 100 && width > stage.width * 0.4 && height > stage.height * 0.8
  }
  const surfaces = [...document.querySelectorAll<HTMLCanvasElement>('#root main canvas')].filter(covers)
  const [largest] = surfaces.toSorted((one, other) => other.width * other.height - one.width * one.height)
  try {
    const picture = largest?.getContext('2d') ? largest.toDataURL('image/png') : ''
    return picture.length > 1000 ? picture : undefined
  } catch {
    // It shows something from elsewhere, which no page may read.
    return undefined
  }
}

/** A picture of the work in an editor, else of its whole page. */
export const captureEditorScreenshot = async (): Promise<string> => surfacePicture() ?? takePagePicture()
