import type { RefObject } from 'react'
import { looks } from '~/shared/feedback/pagePicture'

export type ChartCapture = { dataUrl: string; width: number; height: number }

const paper = '#ffffff'
const lowest = 50
/** Paper is white, whatever the page looks like. */
const inks = {
  '--foreground': '222 40% 12%',
  '--muted-foreground': '221 12% 37%',
  '--border': '45 9% 88%',
  '--card': '0 0% 100%',
}

async function sizeOf(dataUrl: string): Promise<ChartCapture> {
  const image = new Image()
  image.src = dataUrl
  await image.decode()
  return { dataUrl, width: image.naturalWidth, height: image.naturalHeight }
}

/** A chart as a picture on white. What can't be drawn is null, and the chart on the page stays as it was. */
export async function captureChartForPdf(chart: RefObject<HTMLElement | null>): Promise<ChartCapture | null> {
  const element = chart.current
  if (!element || element.offsetHeight < lowest) return null
  const former = element.style.cssText
  try {
    const { domToPng } = await import('modern-screenshot')
    element.style.backgroundColor = paper
    for (const [name, value] of Object.entries(inks)) element.style.setProperty(name, value)
    element.classList.add('pdf-chart-capture')
    const dataUrl = await domToPng(element, {
      backgroundColor: paper,
      scale: 1.5,
      fetch: { bypassingCache: true },
      includeStyleProperties: looks,
      // To read the page's typefaces in would hold it up for long.
      font: false,
      filter: (node) => !(node instanceof Element && node.hasAttribute('data-skeleton')),
    })
    return await sizeOf(dataUrl)
  } catch (error) {
    console.warn('[insights] The chart could not be drawn:', error)
    return null
  } finally {
    element.style.cssText = former
    element.classList.remove('pdf-chart-capture')
  }
}
