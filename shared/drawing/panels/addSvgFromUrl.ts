/**
 * Fetches a drawing and hands its markup on, to be read and cleaned. False where there is none or it cannot be taken apart:
 * it can still come as a picture.
 */
export async function addSvgFromUrl(address: string, add: (svg: string) => Promise<boolean>): Promise<boolean> {
  try {
    const answer = await fetch(address)
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`)
    const svg = await answer.text()
    if (!svg.includes('<svg')) throw new Error('Not SVG content')
    return await add(svg)
  } catch {
    return false
  }
}
