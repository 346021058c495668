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
